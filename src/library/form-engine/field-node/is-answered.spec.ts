/*
 * Each row puts one record into a repeat with a single field, opened by a nurse, and checks
 * whether the resulting item counts as answered. The rows part what a user gave from what rules,
 * bindings or bare items bring along.
 */
import { Field, FieldType } from '@sdk';
import { Scope } from '../scope/scope';
import { Scenario } from '../testing/scenario';
import { isAnswered } from './is-answered';

const { Bool, MultiChoice, Repeat, Text } = FieldType;
const text: Field = { type: Text, identifier: 'text' };

it.each<[string, Field, Scope, boolean]>([
  ['a text', text, { text: 'Crack' }, true],
  ['"No"', { type: Bool, identifier: 'isSafe' }, { isSafe: false }, true],
  ['an answer for other eyes', { ...text, visibleTo: 'Office' }, { text: 'Crack' }, true],
  ['nothing chosen', { type: MultiChoice, identifier: 'kinds' }, { kinds: [] }, false],
  ['what a rule filled in', { ...text, autofill: "'new'" }, {}, false],
  ['what follows another field', { ...text, bindTo: "'new'" }, {}, false],
  ['an empty item', { type: Repeat, identifier: 'list', fields: [text] }, { list: [{ _id: 'b' }] }, false],
  ['an item', { type: Repeat, identifier: 'list', fields: [text] }, { list: [{ text: 'Crack' }] }, true],
])('An item with %s counts as answered or not', async (_, field, record, expected) => {
  const form = await Scenario.openSection([{ type: Repeat, identifier: 'items', fields: [field] }], {
    roles: ['Nurse'],
  });
  // The record starts without a text in the autofill and binding rows, so whatever stands there
  // afterwards came from a rule and must give false.
  await form.add('items', record);
  expect(isAnswered(form.field('items').items!.all()[0])).toBe(expected);
});
