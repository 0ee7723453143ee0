/*
 * Checks a sent user record and brings it into the form in which it is stored. Each known field is
 * tested for its type first, and then roles, units, claims, company and manager are looked up in
 * the state. The first fault ends it with a 400, so a returned record refers only to things that
 * exist.
 */
import { isText, listOf, recordOf, type Test } from '../answer-shapes.ts';
import type { User } from '../content/shapes.ts';
import { refuse } from '../http.ts';
import type { State } from '../state.ts';
import { readClaims } from './read-claims.ts';

const isFlag: Test = (value) => typeof value === 'boolean';
const isReference = recordOf({ id: isText });

/** What can be written of a user, apart from the secrets. */
const shapes = {
  username: isText,
  firstName: isText,
  lastName: isText,
  email: isText,
  phone: isText,
  company: isReference,
  manager: isReference,
  units: listOf(isText),
  roles: listOf(isText),
  claims: Array.isArray,
  isActive: isFlag,
  lastActivationReason: isText,
  isMfaOptional: isFlag,
  changePasswordOnNextLogin: isFlag,
  canChangeUsername: isFlag,
} satisfies Partial<Record<keyof User, Test>>;

export type UserFields = Pick<User, keyof typeof shapes>;

/** The record that somebody sends, as the platform keeps it. Null and empty texts stand for nothing. */
export function readUser(record: Record<string, unknown>, state: State): UserFields {
  const fields: Record<string, unknown> = {};
  // Goes through the known fields, not the keys sent, so anything else in the record is ignored,
  // the password among it.
  for (const [key, test] of Object.entries(shapes)) {
    // Only empty text, null and undefined count as nothing; false survives as a value.
    const value = record[key] === '' ? undefined : (record[key] ?? undefined);
    if (value !== undefined && !test(value)) refuse(400, `${key} cannot be ${JSON.stringify(value)}`);
    // Set even when undefined, so every known field is present as a key and a left-out one can be
    // told to be empty.
    fields[key] = value;
  }
  // The defaults apply to whatever was left out, so the lookups below can rely on lists.
  const { company, manager, units = [], roles = [], claims = [], ...rest } = fields as unknown as UserFields;
  const { content } = state;
  const unknownRole = roles.find((role) => !content.roles.some(({ name }) => name === role));
  if (unknownRole) refuse(400, `There is no role ${unknownRole}`);
  const unknownUnit = units.find((unit) => !state.units.has(unit));
  if (unknownUnit) refuse(400, `There is no unit ${unknownUnit}`);
  return {
    ...rest,
    units,
    roles,
    claims: readClaims(claims, content.claims),
    company: company && companyOf(company.id, state),
    manager: manager && managerOf(manager.id, state),
    isActive: rest.isActive ?? false,
  };
}

/**
 * The name comes from the stored company; one sent along with the id is disregarded.
 */
function companyOf(id: string, { content }: State): User['company'] {
  const found = content.companies.find((company) => company.id === id);
  return found ? { id, name: found.name } : refuse(400, `There is no company ${id}`);
}

/**
 * Keeps nothing but the id, once a user with it is found.
 */
function managerOf(id: string, { content }: State): User['manager'] {
  return content.users.some((user) => user.id === id) ? { id } : refuse(400, `There is no user ${id}`);
}
