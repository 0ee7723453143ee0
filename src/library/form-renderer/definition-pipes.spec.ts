/*
 * Checks which transitions and fields the two pipes let through, calling transform directly
 * without a template.
 */
import { FieldTransition, FieldType } from '@sdk';
import { ActionFilterPipe, FieldFilterPipe } from './definition-pipes';

it('gives the transitions of a state', () => {
  const transitions = ['Start', 'Sent'].map((source) => ({ source }) as FieldTransition);
  expect(new ActionFilterPipe().transform(transitions, 'Sent')).toEqual([transitions[1]]);
});

it('gives the fields of a type for some roles, and all where one of the two is missing', () => {
  const { Section, Text } = FieldType;
  const [open, clerks, bosses] = [undefined, 'Clerk, Boss', ['Boss']].map((roles) => ({
    type: Section,
    roles,
  }));
  const fields = [open, clerks, bosses, { type: Text }];
  const pipe = new FieldFilterPipe();
  // 'Clerk, Boss' matches 'Clerk' as a list in one string; the field without roles is open to
  // everybody, and bosses and the text field drop out.
  expect(pipe.transform(fields, Section, 'Clerk')).toEqual([open, clerks]);
  expect(pipe.transform(fields, Section)).toBe(fields);
});
