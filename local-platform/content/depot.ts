import { incidentReport } from './harbour/incident-report.ts';
import type { Project } from './shapes.ts';

/** A small second project, so that there is something to choose from. */
export const depot: Project = {
  id: 'depot',
  info: { name: 'North Depot', primaryLanguage: { code: 'en' }, languages: [] },
  version: 1,
  structure: {
    nodeId: '0',
    type: 'Empty',
    name: 'North Depot',
    children: [
      { nodeId: '1', type: 'Form', name: 'Incident report', definitionIdentifier: 'incident-report' },
    ],
  },
  forms: [incidentReport],
  buckets: [{ identifier: 'incidents', label: 'Incidents', numberPrefix: 'INC-' }],
  collections: [],
  pages: [],
  views: [],
  tables: [],
  externalDataSources: [],
  documents: [],
};
