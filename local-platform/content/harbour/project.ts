import type { Project } from '../shapes.ts';
import { everyField } from './every-field/every-field.ts';
import { incidentReport } from './incident-report.ts';
import { contacts, welcome } from './pages.ts';
import { siteInspection } from './site-inspection.ts';
import { sites } from './sites.ts';
import { suppliers } from './suppliers.ts';
import { tables } from './tables.ts';

export const harbour: Project = {
  id: 'harbour',
  info: {
    name: 'Harbour Bridge',
    logo: { url: '{{platform}}/assets/1' },
    primaryLanguage: { code: 'en' },
    languages: [{ code: 'it' }, { code: 'ru' }, { code: 'pt-BR' }],
  },
  version: 3,
  structure: {
    nodeId: '0',
    type: 'Empty',
    name: 'Harbour Bridge',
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
        ],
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
  forms: [{ ...siteInspection, version: 1, label: 'Inspection' }, siteInspection, incidentReport, everyField],
  buckets: [
    { identifier: 'inspections', label: 'Inspections', numberPrefix: 'INS-' },
    { identifier: 'incidents', label: 'Incidents', numberPrefix: 'INC-' },
    { identifier: 'samples', label: 'Samples' },
  ],
  collections: [sites],
  pages: [welcome],
  views: [contacts],
  tables,
  externalDataSources: [suppliers],
  documents: [
    {
      bucket: 'incidents',
      by: 'inspector',
      id: '7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2a01',
      _definitionIdentifier: 'incident-report',
      _definitionVersion: 1,
      _state: 'Reported',
      _action: 'Report',
      _history: [{ state: 'Start', action: 'Report' }],
      title: 'Crane hook swung over the path',
      happenedAt: '2024-03-01T10:15:00',
      severity: 'near-miss',
      place: {
        id: 'pier-a',
        label: 'Pier A',
        path: [
          { id: 'quay', label: 'North Quay' },
          { id: 'pier-a', label: 'Pier A' },
        ],
      },
    },
  ],
};
