/*
 * Takes one HTTP request through the platform: it reads the body, finds and runs the handler,
 * remembers the call and sends the answer. A fault taken from the state can delay the call, cut
 * the connection, expire the token or replace the answer, each at its own point on that path. What
 * a handler throws becomes an answer too, so refused calls are logged and remembered like the
 * others.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { gzipSync } from 'node:zlib';
import { bearerToken, identify } from './access.ts';
import { Call } from './call.ts';
import type { User } from './content/shapes.ts';
import type { Fault } from './faults.ts';
import { Answer, corsHeaders, preflightHeaders, Refusal, splitAddress } from './http.ts';
import type { Router } from './routing.ts';
import type { State } from './state.ts';

interface Platform {
  state: State;
  router: Router;
  /** Gets a line for each call that was refused. */
  log: (line: string) => void;
}

export async function serve(
  request: IncomingMessage,
  response: ServerResponse,
  platform: Platform,
): Promise<void> {
  const { method = 'GET', url = '/' } = request;
  if (method === 'OPTIONS') {
    response.writeHead(204, preflightHeaders).end();
    return;
  }
  const { state, log } = platform;
  // Control calls meet no faults and are left out of the remembered requests.
  const isControl = url.startsWith('/_local/');
  const fault = isControl ? undefined : state.faults.take(method, splitAddress(url).path);
  if (fault) await state.faults.holdUp(fault);
  const body = await readBody(request, fault);
  // The connection was cut, by the fault or by the caller.
  if (!body) return;

  const { answer, user } = await answerTo(request, body, platform, fault);
  if (answer.status >= 400) log(`${answer.status} ${method} ${url}  ${JSON.stringify(answer.body)}`);
  // Remembering comes before sending, so a caller that has its answer can already find the request
  // in the list.
  if (!isControl) remember(request, body, answer, state, user);
  // By now the handler has done its work, and the caller still sees only a broken connection.
  if (fault?.drop === 'after') request.socket.destroy();
  else send(response, answer, request);
}

/**
 * Gives undefined for a cut connection; an empty body is an empty Buffer, which is truthy and goes
 * on to the handler.
 */
async function readBody(request: IncomingMessage, fault?: Fault): Promise<Buffer | undefined> {
  if (fault?.drop === 'before') request.socket.destroy();
  // With a content-length of 1000 the socket is destroyed at the chunk that brings the total to
  // 500 or more.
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
  { state, router }: Platform,
  fault?: Fault,
): Promise<{ answer: Answer; user?: User }> {
  const { method = 'GET', url = '/', headers } = request;
  const { path, queryText } = splitAddress(url);
  // Declared outside the try, so that a refusal by the handler is still remembered with the user's
  // name.
  let user: User | undefined;
  try {
    // A fault with a status answers before routing and sign-in, so no handler runs.
    if (fault?.status) return { answer: answerOf(fault, fault.status) };
    // The session has to expire before identify looks at the token, or this call would still pass
    // with it.
    if (fault?.expireToken) state.sessions.expire(bearerToken(request) ?? '');
    const { access, handler, params } = router.find(method, path);
    user = identify(request, body, access, state);
    const result = await handler(new Call({ state, params, queryText, headers, body, user }));
    // A handler that returns nothing gives 204; null is a result and goes out with 200.
    return {
      user,
      answer: result instanceof Answer ? result : new Answer(result === undefined ? 204 : 200, result),
    };
  } catch (error) {
    // A Refusal is an expected outcome; anything else thrown is printed in full here, while the
    // caller gets a general message.
    if (error instanceof Refusal) return { user, answer: new Answer(error.status, error.body) };
    console.error(error);
    return { user, answer: new Answer(500, { message: 'The local platform failed' }) };
  }
}

function answerOf({ body, contentType }: Fault, status: number): Answer {
  return contentType
    ? new Answer(status, body, { 'content-type': contentType })
    : new Answer(status, body ?? { message: 'Fault on demand' });
}

function remember(
  request: IncomingMessage,
  body: Buffer,
  answer: Answer,
  { requests }: State,
  user?: User,
): void {
  const { method = 'GET', url = '/', headers } = request;
  const { path, queryText: query } = splitAddress(url);
  const isForm = headers['content-type']?.startsWith('multipart/');
  const text = isForm ? `${body.length} bytes` : body.toString();
  requests.push({
    method,
    path,
    query,
    headers,
    body: text,
    username: user?.username,
    status: answer.status,
  });
  // Drops the oldest entry, so the list holds at most 1000.
  if (requests.length > 1000) requests.shift();
}

function send(response: ServerResponse, answer: Answer, request: IncomingMessage): void {
  const { content, headers } = pack(answer, request);
  // Later headers win, so an answer can override the shared ones.
  response.writeHead(answer.status, { ...corsHeaders, ...headers, ...answer.headers });
  response.end(request.method === 'HEAD' ? undefined : content);
}

/** Plain JSON is compressed where that saves something. */
function pack({ body, headers }: Answer, request: IncomingMessage) {
  // A body that brings its own content type is sent as it stands, neither turned into JSON nor
  // compressed.
  if (body === undefined || 'content-type' in headers) return { content: body };
  // Content names the platform's own address "{{platform}}", since its port differs from run to run.
  const text = JSON.stringify(body).replaceAll('{{platform}}', `http://${request.headers.host}`);
  const type = { 'content-type': 'application/json' };
  const isWorthwhile = text.length > 1000 && String(request.headers['accept-encoding']).includes('gzip');
  return isWorthwhile
    ? { content: gzipSync(text), headers: { ...type, 'content-encoding': 'gzip' } }
    : { content: text, headers: type };
}
