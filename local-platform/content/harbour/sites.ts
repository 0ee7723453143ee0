/*
 * Holds the three sites as a collection, with its field definitions and its items side by side.
 * Forms look sites up here by name or code.
 */
import type { Collection } from '../shapes.ts';
import { picture, toSite } from './pages.ts';

/**
 * The id also forms the code, so 3 becomes HB-03; the fixed zero suits single digits only.
 * `neighbours` holds ids of other sites.
 */
const site = (id: number, name: string, photo: string, neighbours: number[], notes: string) => ({
  id,
  _title: name,
  name,
  code: `HB-0${id}`,
  phone: `020 7946 010${id}`,
  photo: [picture(photo)],
  notes,
  neighbours: neighbours.map(toSite),
});

/**
 * Neighbours are written out in both directions: site 1 lists 2 and 3, and each of them lists 1. A
 * new link needs both entries.
 */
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
      { type: 'ImageList', identifier: 'photo', label: 'Photo' },
      { type: 'MultiText', identifier: 'notes', label: 'Notes' },
      { type: 'LinkList', identifier: 'neighbours', label: 'Next to it', definitionIdentifier: 'sites' },
    ],
  },
  items: [
    site(1, 'Bridge deck', '6', [2, 3], 'Lifts start at **seven**. The stairs are at the east end.'),
    site(2, 'Café & ferry pier', '7', [1], 'Open to the public: keep the barriers closed.'),
    site(3, 'West tower', '8', [1], 'Helmets and harnesses above the second platform.'),
  ],
};
