/*
 * Works out for one request which user is calling, or that none is needed. A token in the address
 * is tried first, then a bearer token, then a signature, which stands for an application and so
 * yields no user. Refusals go through `refuse`, which does not return.
 */
import type { IncomingMessage } from 'node:http';
import type { User } from './content/shapes.ts';
import { refuse, splitAddress } from './http.ts';
import type { Access } from './routing.ts';
import { checkSignature } from './signature.ts';
import type { State } from './state.ts';

/** Finds who calls, and refuses those who may not call at all. */
export function identify(
  request: IncomingMessage,
  body: Buffer,
  access: Access,
  state: State,
): User | undefined {
  if (access === 'anyone') return undefined;
  const urlToken = tokenOfAddress(request);
  // Comes before the check of headers, because a browser that opens a download by itself cannot
  // send them.
  if (urlToken) return downloadUser(request, urlToken, state);

  checkStandardHeaders(request, state);
  const token = bearerToken(request);
  if (token) return userOf(token, state);
  if (access === 'user') refuse(401, 'Only signed-in users may do this');
  checkSignature(request, body, state.content.applications);
  return undefined;
}

function userOf(accessToken: string, { sessions, content }: State): User {
  const session = sessions.of(accessToken) ?? refuse(401, 'The access token has expired or is unknown');
  if (session.isLimited) refuse(401, 'The one-time code is still due');
  const { user } = session;
  // Looked at on each call, so closing an account also ends sessions that are still running. The
  // list is searched for the very same object, not for an equal name.
  if (!user.isActive || !content.users.includes(user)) refuse(401, 'The account was closed');
  return user;
}

export function bearerToken(request: IncomingMessage): string | undefined {
  return /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
}

function checkStandardHeaders({ headers }: IncomingMessage, state: State): void {
  if (headers['accept-language'] !== 'source') {
    refuse(400, `Accept-Language must be "source", not "${headers['accept-language']}"`);
  }
  const application = headers['x-korvane-app'];
  // The header is an id alone or an id with two further parts: "a" and "a|b|c" pass if "a" is
  // known, "a|b" does not. Leaving the header out is allowed.
  const [id, ...rest] = String(application ?? '').split('|');
  const isKnown = Object.hasOwn(state.content.applications, id) && [0, 2].includes(rest.length);
  if (application !== undefined && !isKnown)
    refuse(400, `X-Korvane-App names no application: ${application}`);
}

interface AddressToken {
  kind: 'access_token' | '_dlt';
  token: string;
}

/** Addresses that a browser opens by itself carry a token of their own instead of headers. */
function tokenOfAddress({ method, url = '' }: IncomingMessage): AddressToken | undefined {
  const { searchParams } = new URL(url, 'http://localhost');
  const kind = (['access_token', '_dlt'] as const).find((key) => searchParams.has(key));
  return method === 'GET' && kind ? { kind, token: searchParams.get(kind)! } : undefined;
}

function downloadUser(
  { url = '' }: IncomingMessage,
  { kind, token }: AddressToken,
  state: State,
): User | undefined {
  if (kind === 'access_token') return userOf(token, state);
  const ticket = state.tickets.get(`download ${token}`);
  // A ticket opens only the path it was issued for. An unknown token gives no ticket, hence no
  // path, and ends in the same refusal.
  if (ticket?.['path'] !== splitAddress(url).path) refuse(401, 'The download token is for another address');
  return state.user(ticket['username']);
}
