/*
 * Strips a record of the answers that an action group asks for, one nested in a plain group and
 * one a whole repeat.
 */
import { FieldType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { withoutAnswers } from './without-answers';

it('An action asks its questions anew, and leaves answers of the same name as its items have alone', () => {
  const group = {
    fields: [
      { type: FieldType.Group, fields: [{ type: FieldType.Text, identifier: 'reason' }] },
      { type: FieldType.Repeat, identifier: 'tools', fields: [{ type: FieldType.Text, identifier: 'name' }] },
    ],
  } as RuntimeField;
  const record = { reason: 'rain', tools: [{ name: 'saw' }], name: 'Ann', _state: 'Sent' };
  expect(withoutAnswers(record, group)).toEqual({ name: 'Ann', _state: 'Sent' });
  // The answers are deleted from a copy, so the record passed in must still have its own.
  expect(record.reason).toBe('rain');
});
