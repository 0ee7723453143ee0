/*
 * Joins the forms, pages, tables and stored records of the neighbouring modules into one project
 * object, and adds what belongs to the whole: names, languages, buckets and the menu tree. The
 * parts are tied together by identifiers in strings, not by references. A menu node names its
 * form, page, collection, view or table, a form names the bucket of its records, and a table names
 * the bucket it reads. A renamed identifier therefore has to change in each place that spells it,
 * such as 'inspections' in the bucket list, in the inspection form and in three tables.
 */
import type { Project } from '../shapes.ts';
import { documents } from './documents.ts';
import { everyField } from './every-field/every-field.ts';
import { incidentReport } from './incident-report.ts';
import { contacts, directory, siteHandbook, welcome } from './pages.ts';
import { photos } from './photos.ts';
import { riskAssessment, risks } from './risks.ts';
import { signIn } from './sign-in.ts';
import { siteInspection } from './site-inspection.ts';
import { sites } from './sites.ts';
import { suppliers } from './suppliers.ts';
import { tables } from './tables.ts';

/**
 * In `preview` the welcome page is a copy with new titles, which stand after the spread because
 * the later key wins; `pages` keeps the original. The inspection form is listed twice, as version
 * 1 with another label and as its own version 2. That spread is shallow, so both share one array
 * of fields and a change to a field shows in both. Node ids are unique in the whole tree but not
 * in order: 4 comes after 31, so a new node needs an unused number. Node 16 points at item 3 of
 * the sites, the West tower. Several roles share one string, parted by commas without blanks.
 */
export const harbour: Project = {
  id: 'harbour',
  info: {
    name: 'Harbour Bridge',
    logo: { url: '{{platform}}/assets/1' },
    primaryLanguage: { code: 'en' },
    usesPinLock: true,
    languages: [{ code: 'it' }, { code: 'ru' }, { code: 'pt-BR' }],
  },
  version: 3,
  preview: {
    pages: [
      { ...welcome, title: 'Welcome to the new bridge', _title: 'Welcome to the new bridge' },
      siteHandbook,
    ],
  },
  structure: {
    nodeId: '0',
    type: 'Page',
    name: 'Harbour Bridge',
    definitionIdentifier: 'welcome',
    id: 1,
    children: [
      {
        nodeId: '1',
        type: 'Empty',
        name: 'Safety',
        children: [
          {
            nodeId: '2',
            type: 'Form',
            name: 'Site inspection',
            definitionIdentifier: 'site-inspection',
            roles: 'Inspector,Supervisor',
          },
          { nodeId: '3', type: 'Form', name: 'Incident report', definitionIdentifier: 'incident-report' },
          { nodeId: '10', type: 'PdfViewer', name: 'Handbook to print', id: '4' },
        ],
      },
      {
        nodeId: '17',
        type: 'Custom',
        name: 'Site register',
        definitionIdentifier: 'sign-in',
        roles: 'Contractor,Inspector,Supervisor,UnitLeader',
      },
      { nodeId: '11', type: 'Page', name: 'Site handbook', definitionIdentifier: 'handbook', id: 2 },
      { nodeId: '12', type: 'Collection', name: 'Sites', definitionIdentifier: 'sites' },
      { nodeId: '16', type: 'CollectionItem', name: 'West tower', definitionIdentifier: 'sites', id: 3 },
      { nodeId: '13', type: 'View', name: 'Whom to call', definitionIdentifier: 'contacts' },
      {
        nodeId: '14',
        type: 'View',
        name: 'Where to?',
        definitionIdentifier: 'where-to',
        tags: ['directory'],
      },
      {
        nodeId: '15',
        type: 'IFrame',
        name: 'Tides today',
        url: '{{platform}}/tides',
        args: [
          { key: 'place', value: 'Harbour Bridge' },
          { key: 'for', value: '$user.username', isExpression: true },
        ],
      },
      {
        nodeId: '20',
        type: 'Empty',
        name: 'Records',
        children: [
          { nodeId: '21', type: 'FormBucket', name: 'Inspections', definitionIdentifier: 'inspection-table' },
          { nodeId: '22', type: 'FormBucket', name: 'Incidents', definitionIdentifier: 'incident-table' },
          {
            nodeId: '23',
            type: 'FormBucket',
            name: 'Sites inspected',
            definitionIdentifier: 'sites-inspected',
          },
          {
            nodeId: '24',
            type: 'Dashboard',
            name: 'Today',
            bucketOptions: [
              { identifier: 'inspection-table', pageSize: 5 },
              { identifier: 'incident-table', pageSize: 5 },
              { identifier: 'approved-inspections', pageSize: 3, roles: 'Supervisor,Administrator' },
            ],
          },
          {
            nodeId: '25',
            type: 'Dashboard',
            name: 'By kind',
            tags: ['MenuView'],
            bucketOptions: [{ identifier: 'inspection-table' }, { identifier: 'incident-table' }],
          },
          {
            nodeId: '26',
            type: 'Dashboard',
            name: 'To be done',
            tags: ['PageViewHideEmptyTables'],
            emptyMessage: 'Well done: nothing is open',
            bucketOptions: [{ identifier: 'approved-inspections' }, { identifier: 'incident-table' }],
          },
        ],
      },
      {
        nodeId: '30',
        type: 'Custom',
        name: 'Reports',
        definitionIdentifier: 'year',
        tags: [
          'report',
          'years-compared',
          'places-compared',
          'incidents-over-time',
          'inspections-over-time',
          'severity-pie',
          'severity-ring',
          'severity-area',
          'incidents-by-hour',
          'hour-and-day',
          'sites-compared',
          'states-of-inspections',
          'people-of-incidents',
          'closed-incidents',
          'latest-incidents',
        ],
      },
      {
        nodeId: '40',
        type: 'Empty',
        name: 'Team',
        roles: 'Administrator,UnitLeader',
        children: [
          { nodeId: '41', type: 'FormBucket', name: 'People', definitionIdentifier: 'people' },
          { nodeId: '42', type: 'FormBucket', name: 'Companies', definitionIdentifier: 'companies' },
        ],
      },
      {
        nodeId: '31',
        type: 'Custom',
        name: 'Risks',
        definitionIdentifier: 'custom-reports-risk-matrix',
        tags: ['risk-matrix-hierarchy'],
      },
      {
        nodeId: '4',
        type: 'Empty',
        name: 'For developers',
        roles: 'Administrator',
        children: [
          { nodeId: '5', type: 'Form', name: 'All kinds of answers', definitionIdentifier: 'every-field' },
        ],
      },
      { nodeId: '9', type: 'Link', name: 'Tide tables', url: 'tides.example/harbour' },
    ],
  },
  forms: [
    { ...siteInspection, version: 1, label: 'Inspection' },
    siteInspection,
    incidentReport,
    riskAssessment,
    signIn,
    everyField,
  ],
  buckets: [
    { identifier: 'inspections', label: 'Inspections', numberPrefix: 'INS-' },
    { identifier: 'incidents', label: 'Incidents', numberPrefix: 'INC-' },
    { identifier: 'risk-assessment', label: 'Risks', numberPrefix: 'RSK-' },
    { identifier: 'sign-in', label: 'Site register', numberPrefix: 'REG-' },
    { identifier: 'samples', label: 'Samples', numberPrefix: 'SAM-' },
  ],
  collections: [sites],
  pages: [welcome, siteHandbook],
  views: [contacts, directory],
  tables,
  externalDataSources: [suppliers],
  documents: [...documents, ...risks],
  files: photos,
};
