/*
 * Checks which source an item's title comes from: a mapped answer, the record's own display text,
 * a person's names, or else the number.
 */
import { DataSourceType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { toSourceConfig } from '@library/data/sources/to-source-config';
import { itemTitle } from './item-title';

const { Users, Collection } = DataSourceType;
const names = { _id: 'username', firstName: 'firstName', lastName: 'lastName' };
const ann = { _id: 1, _display: 'Ann Lee', firstName: 'Ann', lastName: 'Lee' };

// The title of the 'its record' case is mapped to a key that ann lacks, so her _display steps in.
// A person with one name missing keeps the space between them, and with both missing the title is
// a single space, not the number.
it.each<[string, object, object, string]>([
  ['its number', {}, {}, '2'],
  ['its number', { itemLabel: 'Visit' }, ann, 'Visit 2'],
  [
    'its number',
    { itemLabel: ' ', source: { type: Collection, outputs: { _id: 'id' } } },
    { name: 'x' },
    '2',
  ],
  ['an answer', { source: { type: Collection, outputs: { _display: 'name' } } }, { name: 'Hall' }, 'Hall'],
  ['its record', { source: { type: Collection, outputs: { _display: 'title' } } }, ann, 'Ann Lee'],
  ['its person', { source: { type: Users, outputs: names } }, { firstName: 'Ann' }, 'Ann '],
  ['its person', { source: { type: Users, outputs: names } }, {}, ' '],
])('calls an item by %s', (_, { source, ...field }: { source?: never }, item, expected) => {
  const sourceConfig = source && toSourceConfig(source);
  // The index is 1, which is why the numbered titles end in 2.
  expect(itemTitle({ ...field, sourceConfig } as unknown as RuntimeField, { ...item }, 1)).toBe(expected);
});
