import type { Field } from '../../shapes.ts';

/** Answers that are records of the platform. */
export const sources: Field[] = [
  {
    type: 'Lookup',
    identifier: 'site',
    label: 'Site, from a collection',
    dataSourceConfig: 'collection:sites, name, code',
  },
  {
    type: 'Lookup',
    identifier: 'colleague',
    label: 'Colleague, from the users',
    dataSourceConfig: {
      type: 'Users',
      sort: 'username',
      outputs: { _id: 'username', _display: '{{firstName}} {{lastName}}', phone: 'phone' },
      outputFields: { phone: { type: 'Phone', label: 'Phone' } },
      outputDescriptors: [{ output: 'phone', hideEmpty: true }],
      visibleFilters: [{ identifier: 'roles' }, { identifier: 'status' }],
    },
  },
  {
    type: 'Lookup',
    identifier: 'contractor',
    label: 'Contractor, from the active companies',
    dataSourceConfig: {
      type: 'Company',
      outputs: { _id: 'id', _display: 'name' },
      filter: {
        type: 1,
        op: 'eq',
        args: [
          { type: 3, value: 'status' },
          { type: 2, value: 'Active' },
        ],
      },
    },
  },
  {
    type: 'Lookup',
    identifier: 'incident',
    label: 'Earlier incident, from its bucket',
    dataSourceConfig: {
      type: 'Bucket',
      id: 'incidents',
      sort: '-_createdAt',
      findBy: '_seqId',
      outputs: { _id: 'id', _display: 'title', number: '_seqId' },
      outputFields: { number: { type: 'Text', label: 'Number' } },
      outputDescriptors: [{ output: 'number' }],
      visibleFilters: [{ identifier: 'severity' }],
    },
    dataCapture: { barcode: true },
  },
  {
    type: 'Choice',
    identifier: 'certificate',
    label: 'Certificate, from a user claim',
    template: 'Radio',
    dataSourceConfig: { type: 'UserClaims', id: 'certificate', outputs: { _id: 'id', _display: 'display' } },
  },
  {
    type: 'Choice',
    identifier: 'region',
    label: 'Region of the supplier',
    template: 'Radio',
    options: [
      { identifier: 'north', name: 'North' },
      { identifier: 'south', name: 'South' },
    ],
  },
  {
    type: 'Lookup',
    identifier: 'supplier',
    label: 'Supplier, from outside the platform',
    help: 'Depends on the region.',
    dataSourceConfig: {
      type: 'External',
      id: 'suppliers',
      outputs: { _id: 'id', _display: 'name', town: 'town' },
      outputFields: { town: { type: 'Text', label: 'Town' } },
      outputDescriptors: [{ output: 'town' }],
      inputs: { q: '$q', region: 'region' },
      inputArgs: [{ identifier: 'region', isRequired: true }],
    },
  },
];
