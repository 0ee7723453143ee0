/*
 * Lists sample fields for addresses, positions, units of the hierarchy, images, files, links and
 * signatures.
 */
import type { Field } from '../../shapes.ts';

/**
 * The ceiling of berth is a unit id: 'quay' is also the first step in the path of Pier A in
 * documents.ts. The anyUnit field has no ceiling. In the address, the required city is also among
 * the visible parts.
 */
export const placesAndFiles: Field[] = [
  {
    type: 'Address',
    identifier: 'address',
    label: 'Address',
    visibleFields: ['autocomplete', 'address1', 'address2', 'city', 'postcode', 'country', 'map'],
    requiredFields: ['city'],
  },
  { type: 'GeoLocation', identifier: 'position', label: 'Position', visibleFields: ['latlng', 'map'] },
  { type: 'Hierarchy', identifier: 'anyUnit', label: 'Any unit', hierarchyConfig: { selectionMode: 'Any' } },
  {
    type: 'Hierarchy',
    identifier: 'berth',
    label: 'A berth or pier of the quay',
    hierarchyConfig: { ceiling: 'quay' },
  },
  { type: 'ImageList', identifier: 'images', label: 'Images', maxLength: 10 },
  { type: 'FileList', identifier: 'files', label: 'Files' },
  { type: 'Link', identifier: 'link', label: 'Link', visibleFields: ['Attachment', 'Form', 'Page', 'Url'] },
  { type: 'Signature', identifier: 'signature', label: 'Signature' },
];
