import type { Routes } from '../call.ts';
import type { User } from '../content/shapes.ts';
import { refuse } from '../http.ts';
import type { State } from '../state.ts';

/** A user as others may see it: without secrets, with the paths of its units. */
export function toUserInfo(user: User, state: State): object {
  const { password, mfaSecret, permissions: _permissions, ...info } = user;
  return {
    ...info,
    hasPassword: Boolean(password),
    isMfaEnabled: Boolean(mfaSecret),
    virtualMfaCode: mfaSecret ? 'set' : null,
    unitPaths: (user.units ?? []).map((unit) => state.unit(unit).path),
  };
}

export const userRoutes: Routes = {
  'GET /v0/users': (call) => call.list(allUsers(call.state), ['users']),

  'GET /v0/users/_count': (call) => call.count(allUsers(call.state), ['users']),

  'GET /v0/users/username/:username': (call) => {
    const { username } = call.params;
    const user = call.state.user(username) ?? refuse(404, `There is no user ${username}`);
    call.demand('Read', ['users', user.id], user);
    return toUserInfo(user, call.state);
  },

  'HEAD /v0/users/emails/:email': ({ state, params }) => {
    const email = params['email'].toLowerCase();
    const isKnown = state.content.users.some((user) => user.email?.toLowerCase() === email);
    if (!isKnown) refuse(404, `Nobody has the address ${email}`);
  },

  'GET /v0/users/:id': (call) => {
    const { id } = call.params;
    const user =
      call.state.content.users.find((one) => one.id === id) ?? refuse(404, `There is no user ${id}`);
    call.demand('Read', ['users', id], user);
    return toUserInfo(user, call.state);
  },
};

function allUsers(state: State): object[] {
  return state.content.users.map((user) => toUserInfo(user, state));
}
