import type { Call, Routes } from '../call.ts';
import type { User } from '../content/shapes.ts';
import { refuse } from '../http.ts';
import { checkPassword } from '../passwords.ts';
import { toUserInfo } from './users.ts';

/** The signed-in user, or the one whom an e-mailed link names. */
function whoAsks(call: Call): User {
  const token = call.search.get('token');
  if (!token) return call.signedIn;
  const { username } = call.state.tickets.get(`link ${token}`) ?? refuse(401, 'The link is not valid');
  return call.state.user(username) ?? refuse(401, 'The link is not valid');
}

/** What links allow too, so that a signature does. */
export const meRoutes: Routes = {
  'GET /v0/me': (call) => toUserInfo(whoAsks(call), call.state),

  'PUT /v0/me': (call) => {
    const user = whoAsks(call);
    const { firstName, lastName, email, phone, username, password } = call.json as Partial<User>;
    Object.assign(user, { firstName, lastName, email, phone });
    if (user.canChangeUsername && username) user.username = username;
    if (password) {
      checkPassword(password);
      Object.assign(user, { password, isActive: true });
    }
    useUp(call);
    return toUserInfo(user, call.state);
  },

  'GET /v0/me/permissions': (call) => call.state.permissionsOf(whoAsks(call)),

  'PATCH /v0/me/reset-password': (call) => {
    if (!call.search.get('token')) refuse(401, 'The link is not valid');
    changePassword(whoAsks(call), call.json);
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
    const { oldPassword } = call.json;
    if (oldPassword !== call.signedIn.password) {
      refuse(400, 'The old password is wrong', { code: 'InvalidPassword' });
    }
    changePassword(call.signedIn, call.json);
    return toUserInfo(call.signedIn, call.state);
  },

  'PUT /v0/me/virtual-mfa-code': (call) => {
    const { secret } = call.json;
    if (typeof secret !== 'string' || !/^[A-Z2-7]{16,}$/.test(secret))
      refuse(400, 'The secret must be Base32 text');
    call.signedIn.mfaSecret = secret;
  },
};

function changePassword(user: User, { password }: Record<string, unknown>): void {
  checkPassword(password);
  if (password === user.password) {
    refuse(400, 'The new password is the old one', { code: 'PasswordNotChanged' });
  }
  Object.assign(user, { password, changePasswordOnNextLogin: false });
}

function useUp(call: Call): void {
  call.state.tickets.delete(`link ${call.search.get('token')}`);
}
