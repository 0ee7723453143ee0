import type { Collection } from '../shapes.ts';

export const sites: Collection = {
  definition: {
    identifier: 'sites',
    label: 'Sites',
    version: 1,
    type: 'Collection',
    fields: [
      { type: 'Text', identifier: 'name', label: 'Name', isSearchable: true },
      { type: 'Text', identifier: 'code', label: 'Site code', isSearchable: true },
      { type: 'Phone', identifier: 'phone', label: 'Phone' },
    ],
  },
  items: [
    { id: 1, _title: 'Bridge deck', name: 'Bridge deck', code: 'HB-01', phone: '020 7946 0101' },
    { id: 2, _title: 'Café & ferry pier', name: 'Café & ferry pier', code: 'HB-02', phone: '020 7946 0102' },
    { id: 3, _title: 'West tower', name: 'West tower', code: 'HB-03', phone: '020 7946 0103' },
  ],
};
