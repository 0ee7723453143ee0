/*
 * Applies a sent record to a user, for updates as well as for new and invited users. All changes
 * are made on a copy; permissions, locks and names are checked by comparing it with the original,
 * and only then is the copy written back. A refusal at any point therefore leaves the stored user
 * as it was. addUser runs a blank user through the same path and stores it afterwards.
 */
import type { Call } from '../call.ts';
import type { User } from '../content/shapes.ts';
import { refuse } from '../http.ts';
import { checkOldPassword, checkPassword } from '../passwords.ts';
import type { FieldTest } from '../permissions.ts';
import type { State } from '../state.ts';
import { isGranted } from './field-access.ts';
import { lockedFields } from './locks.ts';
import { changedFields, replaceFields } from './replace-fields.ts';
import { statusOf, toTarget } from './user-info.ts';

type Values = Record<string, unknown>;

interface Edit {
  action: 'Add' | 'Invite' | 'Update';
  /** What the permission speaks of: all users, one of them, or oneself. */
  path: string[];
}

/** Changes a user as a record says. Nothing changes unless the caller may do all of it. */
export function editUser(call: Call, user: User, record: Values, { action, path }: Edit): void {
  const { state, signedIn } = call;
  const isNew = action !== 'Update';
  // Limits an update to what the caller may read. Otherwise a field hidden from the caller, and so
  // absent from the record, would look like one to be cleared.
  const sees = isNew ? () => true : call.fieldsFor('Read', path, toTarget(user, state));
  const next: User = { ...user, ...replaceFields(user, record, sees, state) };
  // Only an explicit null removes the secret; a record without the key leaves it alone.
  if (record['virtualMfaCode'] === null) next.mfaSecret = undefined;
  // Must come before changedFields, so that a new password is among the changes whose permission
  // is checked.
  const password = newPassword(call, user, record, isNew);
  if (password) next.password = password;

  const changed = changedFields(user, next);
  // A new user is still blank, so the permission is judged by the values to be stored; an update
  // is judged by the user as stored.
  const writes = call.fieldsFor(action, path, toTarget(isNew ? next : user, state));
  checkAccess(user, changed, writes);
  checkNames(user, next, state);
  if (user === signedIn && changed.includes('username') && !user.canChangeUsername) {
    refuse(403, 'The username was given to you');
  }
  // Whoever was invited has then completed the registration.
  if (password && !isNew && statusOf(user) === 'Pending') next.isActive = true;
  // What the permission is bound to must hold afterwards, too.
  call.demand(action, path, toTarget(next, state));

  if (next.isActive !== user.isActive) {
    // Writes UTC as an offset: 08:30:00.000Z becomes 08:30:00.000+00:00.
    next.lastActivationChangedAt = new Date().toISOString().replace('Z', '+00:00');
    next.lastActivationChangedBy = signedIn.username;
  }
  // Copies into the existing object instead of replacing it, since the user list refers to that
  // object and comparisons with signedIn go by identity.
  Object.assign(user, next);
}

function newPassword(call: Call, user: User, record: Values, isNew: boolean): string | undefined {
  const { password, oldPassword } = record;
  // New users may choose it themselves.
  if (password === undefined || (isNew && !password)) return undefined;
  const comesByLink = call.search.has('token');
  // Changing one's own password takes the old one, except by a link with a token, whose holder may
  // have none yet.
  if (user === call.signedIn && !comesByLink) checkOldPassword(user, oldPassword);
  checkPassword(user, password);
  return password;
}

export function addUser(call: Call, record: Values, action: 'Add' | 'Invite'): User {
  const { users } = call.state.content;
  // Ids are compared as numbers, so 9 and 10 give 11. This needs at least one stored user, and
  // numeric ids throughout.
  const id = String(Math.max(...users.map((user) => Number(user.id))) + 1);
  const user: User = { id, username: '', roles: [], claims: [], isActive: false };
  editUser(call, user, record, { action, path: ['users'] });
  // Added only after editUser has passed, so a refused user never enters the list.
  users.push(user);
  return user;
}

/**
 * Permission is tested before locks, so having the right to write a field does not lift a lock on
 * it.
 */
function checkAccess(user: User, changed: string[], writes: FieldTest): void {
  const forbidden = changed.find((field) => !isGranted(field, writes));
  if (forbidden) refuse(403, `You may not change ${forbidden}`);
  const locked = changed.find((field) => lockedFields(user).includes(field));
  if (locked) refuse(403, `An identity provider manages ${locked}`);
}

function checkNames(user: User, { username, email }: User, state: State): void {
  if (!username) refuse(400, 'A user needs a username');
  if (username !== user.username) {
    if (statusOf(user) !== 'Pending') refuse(400, 'Only who has not registered yet gets another username');
    // The name is free if the lookup finds nobody or the very user being edited.
    if (![user, undefined].includes(state.user(username))) refuse(400, `The username ${username} is taken`);
  }
  if (email && email !== user.email && state.userByEmail(email)) refuse(400, `The address ${email} is taken`);
}
