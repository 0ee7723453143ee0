/*
 * Lets users see and change their own account, either signed in or through an e-mailed link.
 * asOneself turns the link's token into a call made as that user, and the handlers go on with that
 * call. A link is used up only after its change has succeeded, so a refused password can be tried
 * again with the same link.
 */
import { Call, type Routes } from '../call.ts';
import type { User } from '../content/shapes.ts';
import { refuse } from '../http.ts';
import { checkOldPassword, checkPassword } from '../passwords.ts';
import { editUser } from '../users/edit-user.ts';
import { hideFields } from '../users/field-access.ts';
import { statusOf, toUserInfo } from '../users/user-info.ts';

/** The call as made by whom an e-mailed link names, or else by the signed-in user. */
function asOneself(call: Call): Call {
  const token = call.search.get('token');
  if (!token) return call;
  const ticket = call.state.tickets.get(`link ${token}`);
  // An unknown token has no ticket, so no id matches and the call is refused below.
  const user = call.state.content.users.find(({ id }) => id === ticket?.['id']);
  if (!user) refuse(401, 'The link is not valid');
  return new Call({ ...call, user });
}

function showOneself(call: Call): object {
  return hideFields(toUserInfo(call.signedIn, call.state), call.fieldsFor('Read', ['me']));
}

/** What links allow too, so that a signature does. */
export const meRoutes: Routes = {
  'GET /v0/me': (call) => showOneself(asOneself(call)),

  'PUT /v0/me': (call) => {
    const own = asOneself(call);
    own.demand('Update', ['me']);
    editUser(own, own.signedIn, own.json, { action: 'Update', path: ['me'] });
    useUp(call);
    return showOneself(own);
  },

  'GET /v0/me/permissions': (call) => call.state.permissionsOf(asOneself(call).signedIn),

  'PATCH /v0/me/reset-password': (call) => {
    // Without this test asOneself would fall back to the signed-in user, who could then change the
    // password without giving the old one.
    if (!call.search.get('token')) refuse(401, 'The link is not valid');
    changePassword(asOneself(call).signedIn, call.json);
    useUp(call);
  },

  'POST /v0/users/username/:username/reset-password': ({ state, params }) => {
    const user = state.user(params['username']);
    // The answer never tells whether there is such a user.
    if (user?.email) state.mailLink(user, 'password-change', 'Reset your password');
  },
};

export const signedInMeRoutes: Routes = {
  'PATCH /v0/me': (call) => {
    checkOldPassword(call.signedIn, call.json['oldPassword']);
    changePassword(call.signedIn, call.json);
    return showOneself(call);
  },

  'PUT /v0/me/virtual-mfa-code': (call) => {
    const { secret } = call.json;
    if (typeof secret !== 'string' || !/^[A-Z2-7]{16,}$/.test(secret))
      refuse(400, 'The secret must be Base32 text');
    call.signedIn.mfaSecret = secret;
  },
};

function changePassword(user: User, { password }: Record<string, unknown>): void {
  checkPassword(user, password);
  Object.assign(user, { password, changePasswordOnNextLogin: false });
  // Choosing a password completes an invitation: a user who is still pending becomes active.
  if (statusOf(user) === 'Pending') user.isActive = true;
}

function useUp(call: Call): void {
  call.state.tickets.delete(`link ${call.search.get('token')}`);
}
