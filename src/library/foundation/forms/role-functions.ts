import type { FieldType } from '@sdk';
import { traitsOf } from '../records/field-types';
import { areRolesMatching, getStringRoles, isPublishedFor } from './roles';

export const RoleFunctions = Object.freeze({
  areRolesMatching,
  getStringRoles,
  isGroup,
  isPublishedFor,
  stringsCaseInsensitiveLocalCompare,
});

/** Whether the control of such a field holds others, by their names. */
function isGroup(type: FieldType): boolean {
  const holds = traitsOf(type)?.holds;
  return !!holds && holds !== 'items';
}

/** Puts missing texts last. */
function stringsCaseInsensitiveLocalCompare(a?: string | null, b?: string | null): number {
  if (a == null) return 1;
  if (b == null) return -1;
  return a.toLowerCase().localeCompare(b.toLowerCase());
}
