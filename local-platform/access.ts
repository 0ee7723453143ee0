import type { IncomingMessage } from 'node:http';
import type { User } from './content/shapes.ts';
import { refuse } from './http.ts';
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
  const username = downloadUser(request, state);
  if (username) return state.user(username);

  checkStandardHeaders(request, state);
  const token = bearerToken(request);
  if (token) {
    const session = state.sessions.of(token);
    if (!session) refuse(401, 'The access token has expired or is unknown');
    if (session.isLimited) refuse(401, 'The one-time code is still due');
    return state.user(session.username);
  }
  if (access === 'user') refuse(401, 'Only signed-in users may do this');
  checkSignature(request, body, state.content.applications);
  return undefined;
}

export function bearerToken(request: IncomingMessage): string | undefined {
  return /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
}

function checkStandardHeaders({ headers }: IncomingMessage, state: State): void {
  if (headers['accept-language'] !== 'source') {
    refuse(400, `Accept-Language must be "source", not "${headers['accept-language']}"`);
  }
  const application = headers['x-korvane-app'];
  const [id, ...rest] = String(application ?? '').split('|');
  const isKnown = Object.hasOwn(state.content.applications, id) && [0, 2].includes(rest.length);
  if (application !== undefined && !isKnown)
    refuse(400, `X-Korvane-App names no application: ${application}`);
}

/** Addresses that a browser opens by itself carry a token of their own instead of headers. */
function downloadUser({ method, url = '' }: IncomingMessage, state: State): string | undefined {
  const { pathname, searchParams } = new URL(url, 'http://localhost');
  if (method !== 'GET') return undefined;
  const accessToken = searchParams.get('access_token');
  if (accessToken) return state.sessions.of(accessToken)?.username;
  const ticket = state.tickets.get(`download ${searchParams.get('_dlt')}`);
  return ticket?.['pathname'] === pathname ? ticket['username'] : undefined;
}
