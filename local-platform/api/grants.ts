/*
 * Exchanges a form for a session and answers with its tokens. The route checks the body type, the
 * application and the grant type, then the matching function in grants opens or refreshes the
 * session. A user with an MFA secret needs two calls: the password grant gives an access token and
 * a challenge but no refresh token, and mfa_virtual trades that token and a current code for a
 * full session.
 */
import type { Call, Routes } from '../call.ts';
import { Refusal } from '../http.ts';
import { isCurrentCode } from '../one-time-code.ts';
import type { Session } from '../sessions.ts';

/** The token endpoint. It takes forms, neither signed nor with a token. */
export const grantRoutes: Routes = {
  'POST /oauth': (call) => {
    if (!call.headers['content-type']?.startsWith('application/x-www-form-urlencoded')) {
      reject('invalid_request', 'The body must be a form');
    }
    const form = Object.fromEntries(new URLSearchParams(call.body.toString()));
    if (!Object.hasOwn(call.state.content.applications, form['client_id'])) {
      reject('invalid_client', 'Unknown application');
    }
    const { grant_type: type } = form;
    // hasOwn keeps inherited names such as "constructor" from passing as grant types.
    const grant = Object.hasOwn(grants, type)
      ? grants[type]
      : reject('unsupported_grant_type', 'Unknown grant type');
    const session = grant(call, form);
    return {
      token_type: 'Bearer',
      access_token: session.accessToken,
      expires_in: Math.round((session.expiresAt - Date.now()) / 1000),
      ...(session.isLimited ? { mfa_challenge: 'Virtual' } : { refresh_token: session.refreshToken }),
    };
  },
};

type Form = Record<string, string>;

const grants: Record<string, (call: Call, form: Form) => Session> = {
  password: ({ state }, { username = '', password }) => {
    const user = state.user(username);
    // Who signs in says it in the language of the user.
    if (!user?.password || user.password !== password) reject('invalid_grant');
    if (!user.isActive) reject('invalid_grant', 'The account is not active');
    return state.sessions.open(user, Boolean(user.mfaSecret));
  },

  refresh_token: ({ state }, { refresh_token: token }) =>
    state.sessions.refresh(token) ?? reject('invalid_grant', 'The refresh token was used or is unknown'),

  mfa_virtual: ({ state }, { access_token: token, mfa_token: code }) => {
    const session = state.sessions.of(token) ?? reject('invalid_grant', 'The sign-in has expired');
    const { user } = session;
    if (!user.mfaSecret || !isCurrentCode(user.mfaSecret, code)) reject('invalid_grant', 'Invalid MFA Code');
    // The limited session ends before the full one opens, so its access token is not left behind.
    state.sessions.close(session);
    return state.sessions.open(user);
  },

  authorization_code: ({ state }, { code, redirect_uri: redirectUri, provider_id: providerId }) => {
    const ticket =
      state.tickets.get(`code ${code}`) ?? reject('invalid_grant', 'The code was used or is unknown');
    // The code is deleted before the checks below, so it is spent even if one of them fails.
    state.tickets.delete(`code ${code}`);
    if (redirectUri && redirectUri !== ticket['redirectUri'])
      reject('invalid_grant', 'Another address was authorised');
    if (providerId !== ticket['providerId']) reject('invalid_grant', 'The code is from another provider');
    return state.sessions.open(state.user(ticket['username'])!);
  },
};

function reject(error: string, description?: string): never {
  // The record repeats the error in the members that OAuth clients expect; without a description
  // the error code serves as the message.
  throw new Refusal(400, description ?? error, { error, error_description: description });
}
