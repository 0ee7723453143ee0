import { isDeepStrictEqual } from 'node:util';
import type { User } from '../content/shapes.ts';
import type { FieldTest } from '../permissions.ts';
import type { State } from '../state.ts';
import { isGranted } from './field-access.ts';
import { readUser, type UserFields } from './read-user.ts';

/**
 * The fields that a record gives to a user. It takes the place of the stored one: what its sender can see and
 * leaves out is gone, what the sender cannot see stays.
 */
export function replaceFields(
  user: User,
  record: Record<string, unknown>,
  sees: FieldTest,
  state: State,
): UserFields {
  const isHidden = (field: string) => !isGranted(field, sees);
  const hidden = Object.entries(user).filter(([key]) => !['roles', 'claims'].includes(key) && isHidden(key));
  const sent = readUser({ ...Object.fromEntries(hidden), ...record }, state);
  return {
    ...sent,
    roles: [...new Set([...sent.roles, ...user.roles.filter((role) => isHidden(`roles.${role}`))])],
    claims: [...sent.claims, ...user.claims.filter(({ type }) => isHidden(`claims.${type}`))],
  };
}

/** The names of the fields in which two states of a user differ, single entries as in "roles.Inspector". */
export function changedFields(user: User, next: User): string[] {
  const [before, after] = [user, next].map(partsOf);
  return Object.keys({ ...before, ...after }).filter((name) => !isDeepStrictEqual(before[name], after[name]));
}

function partsOf({
  company,
  manager,
  units = [],
  roles,
  claims,
  mfaSecret,
  ...rest
}: User): Record<string, unknown> {
  const valuesOf = (type: string) => claims.filter((claim) => claim.type === type).map(({ value }) => value);
  return {
    ...rest,
    company: company?.id,
    manager: manager?.id,
    virtualMfaCode: mfaSecret,
    ...Object.fromEntries(units.map((unit) => [`units.${unit}`, true])),
    ...Object.fromEntries(roles.map((role) => [`roles.${role}`, true])),
    ...Object.fromEntries(claims.map(({ type }) => [`claims.${type}`, valuesOf(type).sort()])),
  };
}
