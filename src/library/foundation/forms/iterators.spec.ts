/*
 * Pins down the order in which the two iterators visit a tree, one made of fields and one of
 * Angular controls. The expected lists are written out in full, since callers may depend on
 * whether a parent comes before or after its children.
 */
import { FormArray, FormControl, FormGroup } from '@angular/forms';
import { controlIterator } from './control-iterator';
import type { FieldIteratorOptions } from './field-iterator';
import { fieldIterator } from './field-iterator';

interface Field {
  name: string;
  fields?: Field[];
}

const fields: Field[] = [{ name: 'Section', fields: [{ name: 'A' }, { name: 'B' }] }, { name: 'C' }];
/**
 * Turns each visit into a pair of names, with '' where a field has no parent.
 */
const walk = (options?: FieldIteratorOptions<Field>) =>
  [...fieldIterator({ fields }, undefined, options)].map(({ field, parent }) => [
    field.name,
    parent?.name ?? '',
  ]);

it('walks fields in either order, with their parents', () => {
  const inside = [
    ['A', 'Section'],
    ['B', 'Section'],
  ];
  expect(walk()).toEqual([...inside, ['Section', ''], ['C', '']]);
  // Even an empty options object puts the parent first, unlike no options at all.
  expect(walk({})).toEqual([['Section', ''], ...inside, ['C', '']]);
  expect(walk({ canDive: () => false })).toEqual([
    ['Section', ''],
    ['C', ''],
  ]);
  // `canIterate` hides the section itself, yet its children are still visited; `canDive` does the
  // opposite.
  expect(walk({ canIterate: (field) => !field.fields })).toEqual([...inside, ['C', '']]);
  expect([...fieldIterator(undefined)]).toEqual([]);
});

it('walks controls, children before their parent', () => {
  const [a, b, c] = [new FormControl('a'), new FormControl('b'), new FormControl('c')];
  const list = new FormArray([b, c]);
  const group = new FormGroup({ a, list });
  expect([...controlIterator(group)]).toEqual([a, b, c, list, group]);
});
