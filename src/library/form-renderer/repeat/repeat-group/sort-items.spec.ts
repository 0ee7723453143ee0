/*
 * Checks the order that sortItems gives in both directions, told by the original places.
 */
import { Sort } from '@library/foundation/sort';
import { sortItems } from './sort-items';

const items = [5, null, 10, { value: 7 }, undefined, 5].map((value, place) => ({ value, place }));

// Ascending, the values read 5, 5, 7, 10, then null and undefined.
it.each([
  ['value', [0, 5, 3, 2, 1, 4]],
  ['-value', [2, 3, 0, 5, 1, 4]],
])('sorts items by %s, those without a value last', (text, expected) => {
  const sorted = sortItems(items, Sort.fromString(text)!, (name, item) => item[name]);
  expect(sorted.map(({ place }) => place)).toEqual(expected);
});
