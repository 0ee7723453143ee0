/*
 * Reads, adds, changes and deletes the users held in the state. The usual path is to find the
 * record, ask permission with a target made from it, and answer with a view that hideFields has
 * narrowed to what the caller may see. Single users go through demand and show, lists through
 * listUsers.
 */
import type { Call, Routes } from '../call.ts';
import type { User } from '../content/shapes.ts';
import { toCsv } from '../csv.ts';
import { refuse } from '../http.ts';
import type { Action } from '../permissions.ts';
import { addUser, editUser } from '../users/edit-user.ts';
import { hideFields } from '../users/field-access.ts';
import { toTarget, toUserInfo } from '../users/user-info.ts';

export const userRoutes: Routes = {
  'GET /v0/users': (call) => {
    // The query runs on records whose fields are already hidden, so it selects by what the caller
    // may see.
    const users = call.select(listUsers(call));
    return call.search.get('_format') === 'csv' ? toCsv(users) : users;
  },

  'GET /v0/users/_count': (call) => call.countSelected(listUsers(call)),

  'GET /v0/users/username/:username': (call) => {
    const { username } = call.params;
    return read(call, call.state.user(username) ?? refuse(404, `There is no user ${username}`));
  },

  'HEAD /v0/users/emails/:email': ({ state, params }) => {
    if (!state.userByEmail(params['email'])) refuse(404, `Nobody has the address ${params['email']}`);
  },

  'GET /v0/users/:id': (call) => read(call, userOf(call)),

  'GET /v0/users/:id/auth-providers': (call) => {
    const user = userOf(call);
    // One's own record needs no grant here, anybody else's needs Read. The comparison is by
    // object, not by id.
    if (user !== call.signedIn) demand(call, 'Read', user);
    return user.authProviders ?? [];
  },

  'POST /v0/users': (call) => {
    call.demand('Add', ['users']);
    return show(call, addUser(call, call.json, 'Add'));
  },

  'PUT /v0/users/:id': (call) => {
    const user = userOf(call);
    demand(call, 'Update', user);
    // Permission is asked before the edit, against the record as it stands. The show below makes a
    // new target from the same object.
    editUser(call, user, call.json, { action: 'Update', path: pathOf(user) });
    return show(call, user);
  },

  'DELETE /v0/users/:id': (call) => {
    const user = userOf(call);
    demand(call, 'Delete', user);
    // Puts a new array in place of the old one, so whoever still holds the old array keeps seeing
    // the user.
    call.state.content.users = call.state.content.users.filter((one) => one !== user);
  },
};

/**
 * One target per user serves twice: for whether the user is listed, and for which fields are
 * shown. Users outside the grants are dropped silently; only a caller with no List grant at all
 * gets a 403.
 */
function listUsers(call: Call): object[] {
  const { state } = call;
  call.demand('List', ['users']);
  return state.content.users
    .map((user) => ({ user, target: toTarget(user, state) }))
    .filter(({ target }) => call.may('List', ['users'], target))
    .map(({ user, target }) =>
      hideFields(toUserInfo(user, state), call.fieldsFor('List', ['users'], target)),
    );
}

const pathOf = ({ id }: User) => ['users', id];

function demand(call: Call, action: Action, user: User): void {
  call.demand(action, pathOf(user), toTarget(user, call.state));
}

function read(call: Call, user: User): object {
  demand(call, 'Read', user);
  return show(call, user);
}

/**
 * Fields are judged by Read, even after an Add or Update. Without a Read grant for this user, the
 * test says no to every field instead of refusing the call.
 */
function show(call: Call, user: User): object {
  const sees = call.fieldsFor('Read', pathOf(user), toTarget(user, call.state));
  return hideFields(toUserInfo(user, call.state), sees);
}

function userOf({ state, params }: Call): User {
  const { id } = params;
  return state.content.users.find((user) => user.id === id) ?? refuse(404, `There is no user ${id}`);
}
