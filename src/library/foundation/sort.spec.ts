/*
 * Checks how a sort is read from text and written back, and when two count as the same.
 */
import { SortDirections } from '@sdk';
import { Sort } from './sort';

it.each([
  ['-createdAt', 'createdAt', SortDirections.Descending, '-createdAt'],
  [' name ', 'name', SortDirections.Ascending, 'name'],
])('reads %j', (text, name, direction, normal) => {
  const sort = Sort.fromString(text);
  expect(sort).toEqual({ name, direction });
  expect(`${sort}`).toBe(normal);
});

it('knows no order in an empty text', () => {
  // fromString does not use this, so it can be handed to map unbound.
  expect([undefined, null, '', ' ', '-'].map(Sort.fromString)).toEqual([null, null, null, null, null]);
  expect(Sort.same(null, undefined)).toBe(true);
  expect(Sort.same(new Sort('name'), null)).toBe(false);
  // A missing direction is written like descending, so both sides become '-name'.
  expect(Sort.same(new Sort('name'), Sort.fromString('-name'))).toBe(true);
});
