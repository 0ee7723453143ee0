/*
 * Declares the tables over inspections, incidents, users and companies: their columns, filters and
 * sort order. Filters are small trees of nodes, built by one helper, in which a number says what
 * kind each node is. The table of inspected sites also has a detail view, which embeds other
 * tables of this list by their identifier and narrows them to the record that is open.
 */
import type { QueryNode, Table } from '../shapes.ts';

/**
 * Gives names to the numeric node types by position, so the order matters: `combinator` is 0 and
 * `expression` is 4. Moving a name changes each filter built below.
 */
const [combinator, operator, value, identifier, expression] = [0, 1, 2, 3, 4] as const;

/**
 * Builds "property equals compared", wrapped in an 'and' that has this one condition. The type
 * decides how the right side is read: with `value`, 'Approved' is the plain text, while with
 * `expression`, '$detail.site._id' stands for a value of the open record.
 */
const whereEqual = (property: string, type: QueryNode['type'], compared: unknown): QueryNode => ({
  type: combinator,
  op: 'and',
  args: [
    {
      type: operator,
      op: 'eq',
      args: [
        { type: identifier, value: property },
        { type, value: compared },
      ],
    },
  ],
});

/**
 * Compares ids rather than displayed names. Two modules of the detail view share this one object.
 */
const ofSameSite = whereEqual('site._id', expression, '$detail.site._id');
/**
 * Shared by three tables, so a changed column shows in all of them. A status is coloured 'info'
 * unless a variation applies: Approved and Draft have their own colours, which leaves Submitted
 * with the default.
 */
const inspectionColumns = [
  { identifier: '_seqId', heading: 'Number' },
  { identifier: 'site', heading: 'Site' },
  { identifier: 'inspectedOn', heading: 'Date' },
  {
    identifier: '_state',
    heading: 'Status',
    defaultTemplate: { type: 'lozenge', colour: 'info' },
    variations: [
      { condition: "$item._state == 'Approved'", template: { type: 'lozenge', colour: 'success' } },
      { condition: "$item._state == 'Draft'", template: { type: 'lozenge', colour: 'default' } },
    ],
  },
  { identifier: '_createdBy', heading: 'Inspector', hideOnMobile: true },
];

/**
 * Tables on a bucket name it in `source`, while people and companies are given by `sourceType`
 * alone. The identifiers are used by the menu and dashboards in project.ts and by the detail
 * modules here, so they must stay unique and in step.
 */
export const tables: Table[] = [
  {
    identifier: 'incident-table',
    title: 'Incidents',
    sourceType: 'Bucket',
    source: 'incidents',
    columns: [
      { identifier: '_seqId', heading: 'Number' },
      { identifier: 'title', heading: 'What happened' },
      { identifier: 'happenedAt', heading: 'When' },
      { identifier: '_state', heading: 'Status' },
    ],
    visibleFilters: [{ identifier: 'severity' }, { identifier: '_state' }, { identifier: 'happenedAt' }],
    defaultSort: '-happenedAt',
    showCount: true,
  },
  {
    identifier: 'inspection-table',
    title: 'Inspections',
    sourceType: 'Bucket',
    source: 'inspections',
    columns: inspectionColumns,
    visibleFilters: [
      { identifier: 'site' },
      { identifier: '_state' },
      { identifier: 'inspectedOn' },
      { identifier: '_createdBy' },
      { identifier: '_createdAt' },
    ],
    defaultSort: '-inspectedOn',
    showCount: true,
    help: 'Every site is inspected **once a day**. What is approved can no longer be changed.',
  },
  {
    identifier: 'approved-inspections',
    title: 'Approved inspections',
    sourceType: 'Bucket',
    source: 'inspections',
    columns: inspectionColumns,
    filter: whereEqual('_state', value, 'Approved'),
    defaultSort: '-inspectedOn',
    showCount: true,
    hideExport: true,
  },
  {
    identifier: 'sites-inspected',
    title: 'Inspections and their sites',
    sourceType: 'Bucket',
    source: 'inspections',
    columns: inspectionColumns,
    visibleFilters: [{ identifier: 'site' }],
    defaultSort: '-inspectedOn',
    detail: {
      title: '{{$detail._seqId}} {{$detail.site._display}}',
      emptyMessage: 'Nothing else has happened here',
      fields: [
        { type: 'Heading', value: 'Inspection' },
        { type: 'Field', identifier: 'site' },
        { type: 'Field', identifier: 'inspectedOn' },
        { type: 'Field', identifier: '_createdBy', label: 'Inspector' },
        { type: 'Heading', value: 'Progress' },
        { type: 'Field', identifier: '_state', label: 'Status' },
      ],
      modules: [
        {
          type: 'Table',
          identifier: 'inspection-table',
          title: 'Of the same site',
          filter: ofSameSite,
          canAdd: true,
        },
        {
          type: 'Table',
          identifier: 'approved-inspections',
          title: 'Approved there',
          filter: ofSameSite,
          limit: 3,
        },
        {
          type: 'Table',
          identifier: 'incident-table',
          title: 'Incidents that the inspector reported',
          filter: whereEqual('_createdBy', expression, '$detail._createdBy'),
          roles: ['Supervisor', 'Administrator'],
        },
      ],
    },
  },
  {
    identifier: 'people',
    title: 'People',
    sourceType: 'Users',
    columns: [
      { identifier: 'username', heading: 'Username' },
      { identifier: 'lastName', heading: 'Name' },
      { identifier: 'roles', heading: 'Roles' },
    ],
    visibleFilters: [{ identifier: 'roles' }, { identifier: 'status' }],
    defaultSort: 'username',
  },
  {
    identifier: 'companies',
    title: 'Companies',
    sourceType: 'Company',
    columns: [
      { identifier: 'name', heading: 'Name' },
      { identifier: 'status', heading: 'Status' },
    ],
    defaultSort: 'name',
  },
];
