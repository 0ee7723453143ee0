/*
 * Pins which text stands for a value: an absent property such as 'title' falls back to the first
 * member, here 'Ada'.
 */
import { nameOf } from './name-of';

it.each([
  [null, 'name', ''],
  [0, 'name', '0'],
  [{ name: 'Ada', id: 5 }, 'id', '5'],
  [{ name: 'Ada', id: 5 }, 'title', 'Ada'],
  [{ name: '', id: 5 }, 'name', ''],
  [{}, 'name', ''],
  [{ id: 5 }, ({ id }: { id: number }) => `No. ${id}`, 'No. 5'],
])('names %o by %s', (value, property, name) => expect(nameOf(value, property)).toBe(name));
