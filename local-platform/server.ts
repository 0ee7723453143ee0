import type { IncomingMessage, ServerResponse } from 'node:http';
import { setTimeout as wait } from 'node:timers/promises';
import { bearerToken, identify } from './access.ts';
import { Call } from './call.ts';
import type { User } from './content/shapes.ts';
import type { Fault } from './faults.ts';
import { Answer, corsHeaders, preflightHeaders, Refusal } from './http.ts';
import type { Router } from './routing.ts';
import type { State } from './state.ts';

export type Log = (line: string) => void;

export async function serve(
  request: IncomingMessage,
  response: ServerResponse,
  { state, router, log }: { state: State; router: Router; log: Log },
): Promise<void> {
  const { method = 'GET', url = '/' } = request;
  if (method === 'OPTIONS') {
    response.writeHead(204, preflightHeaders).end();
    return;
  }
  const isControl = url.startsWith('/_local/');
  const fault = isControl ? undefined : state.faults.take(method, url.split('?')[0]);
  if (fault?.delay) await wait(fault.delay);
  const body = await readBody(request, fault);
  // The connection is cut, by a fault or by the caller.
  if (!body) return;

  const { answer, user } = await answerTo(request, body, state, router, fault);
  if (answer.status >= 400) log(`${answer.status} ${method} ${url}  ${JSON.stringify(answer.body)}`);
  if (!isControl) remember(request, body, answer, state, user);
  if (fault?.drop === 'after') request.socket.destroy();
  else send(response, answer, method, `http://${request.headers.host}`);
}

async function readBody(request: IncomingMessage, fault?: Fault): Promise<Buffer | undefined> {
  if (fault?.drop === 'before') request.socket.destroy();
  const enough = fault?.drop === 'halfway' ? Number(request.headers['content-length'] ?? 0) / 2 : Infinity;
  const chunks: Buffer[] = [];
  let length = 0;
  try {
    for await (const chunk of request) {
      chunks.push(chunk as Buffer);
      length += (chunk as Buffer).length;
      if (length >= enough) request.socket.destroy();
    }
    return request.socket.destroyed ? undefined : Buffer.concat(chunks);
  } catch {
    return undefined;
  }
}

async function answerTo(
  request: IncomingMessage,
  body: Buffer,
  state: State,
  router: Router,
  fault?: Fault,
): Promise<{ answer: Answer; user?: User }> {
  const { method = 'GET', url = '/', headers } = request;
  const [path, ...query] = url.split('?');
  let user: User | undefined;
  try {
    if (fault?.status)
      return { answer: new Answer(fault.status, fault.body ?? { message: 'Fault on demand' }) };
    if (fault?.expireToken) state.sessions.expire(bearerToken(request) ?? '');
    const { access, handler, params } = router.find(method, path);
    user = identify(request, body, access, state);
    const origin = `http://${headers.host}`;
    const result = await handler(
      new Call({ state, method, params, queryText: query.join('?'), headers, body, origin, user }),
    );
    return {
      user,
      answer: result instanceof Answer ? result : new Answer(result === undefined ? 204 : 200, result),
    };
  } catch (error) {
    if (error instanceof Refusal) return { user, answer: new Answer(error.status, error.body) };
    console.error(error);
    return { user, answer: new Answer(500, { message: 'The local platform failed' }) };
  }
}

function remember(request: IncomingMessage, body: Buffer, answer: Answer, state: State, user?: User): void {
  const { method = 'GET', url = '/', headers } = request;
  const [path, ...query] = url.split('?');
  const isForm = headers['content-type']?.startsWith('multipart/');
  state.requests.push({
    method,
    path,
    query: query.join('?'),
    headers,
    body: isForm ? `${body.length} bytes` : body.toString(),
    username: user?.username,
    status: answer.status,
  });
}

/** Content names the platform's own address "{{platform}}", since its port differs from run to run. */
function send(
  response: ServerResponse,
  { status, body, headers }: Answer,
  method: string,
  origin: string,
): void {
  const isRaw = typeof body === 'string' || body instanceof Uint8Array;
  const isJson = !isRaw || !('content-type' in headers);
  response.writeHead(status, {
    ...corsHeaders,
    ...(body === undefined ? {} : { 'content-type': 'application/json' }),
    ...headers,
  });
  if (body === undefined || method === 'HEAD') response.end();
  else response.end(isJson ? JSON.stringify(body).replaceAll('{{platform}}', origin) : body);
}
