import { Field } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';

const lists = [
  'fields',
  'tags',
  'visibleFields',
  'requiredFields',
  'readOnlyFields',
  'options',
  'transitions',
  'validators',
  'variations',
] as const;

/** Fills in what a field may lack. Without `copy` the given field itself is changed. */
export function normalizeRuntimeField(source: Field, copy = true): RuntimeField {
  const received = copy ? structuredClone(source) : source;
  const { role, visibleTo } = received;
  delete received.role;
  const field = received as unknown as RuntimeField;
  for (const list of lists) field[list] ??= [];
  if (!isUsable(field.precision)) delete field.precision;
  field.isReadOnly ??= false;
  field.isRequired ??= false;
  field.visibleTo = splitRoles(visibleTo);
  field.roles = splitRoles(role);
  field.dependencies = [];
  return field;
}

/** Numbers can be written with 100 decimals at most. */
const isUsable = (precision?: number | null) => precision == null || (precision >= 0 && precision <= 100);

/** The names are compared as they stand, blanks included. */
export const splitRoles = (text: string | undefined): string[] => (text ? text.split(',') : []);
