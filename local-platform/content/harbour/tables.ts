import type { Table } from '../shapes.ts';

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
    columns: [
      { identifier: '_seqId', heading: 'Number' },
      { identifier: 'site', heading: 'Site' },
      { identifier: 'inspectedOn', heading: 'Date' },
      { identifier: '_state', heading: 'Status' },
    ],
    visibleFilters: [{ identifier: 'site' }, { identifier: '_state' }],
    defaultSort: '-inspectedOn',
    showCount: true,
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
];
