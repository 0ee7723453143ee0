/** What a handler gives back when plain JSON with status 200 does not do. */
export class Answer {
  readonly status: number;
  readonly body: unknown;
  readonly headers: Record<string, string>;

  constructor(status: number, body?: unknown, headers: Record<string, string> = {}) {
    this.status = status;
    this.body = body;
    this.headers = headers;
  }
}

/** A call that the platform turns down, in the platform's error form. */
export class Refusal extends Error {
  readonly status: number;
  readonly body: object;

  constructor(status: number, message: string, body: object) {
    super(message);
    this.status = status;
    this.body = body;
  }
}

/**
 * Throws and never comes back, which the return type tells the compiler: callers may write `return
 * refuse(...)` where a value is due, and a check that ends in it narrows the type after it. The
 * message goes both into the error and into the body. Members of `data` are spread last, so
 * refuse(400, 'No', { code: 'X' }) answers { message: 'No', code: 'X' }.
 */
export function refuse(status: number, message: string, data?: object): never {
  throw new Refusal(status, message, { message, ...data });
}

const allowedHeaders =
  'authorization, content-type, accept-language, if-match, x-korvane-app, x-korvane-date, ' +
  'x-korvane-device, x-korvane-analytics, x-korvane-content-version, range';

export const corsHeaders = {
  'access-control-allow-origin': '*',
  'access-control-expose-headers': 'etag, accept-ranges, content-range',
};

export const preflightHeaders = {
  ...corsHeaders,
  'access-control-allow-methods': 'GET, HEAD, POST, PUT, PATCH, DELETE',
  'access-control-allow-headers': allowedHeaders,
  'access-control-max-age': '600',
};

/**
 * Only the first "?" divides: '/a?b=1?c' gives the path '/a' and the query text 'b=1?c'. Without a
 * "?" the query text is empty.
 */
export function splitAddress(url: string): { path: string; queryText: string } {
  const [path, ...rest] = url.split('?');
  return { path, queryText: rest.join('?') };
}

/** Reads a multipart form with the parser that Node's own fetch uses. */
export async function readForm(body: Buffer, contentType: string): Promise<FormData> {
  try {
    const response = new Response(new Uint8Array(body), { headers: { 'content-type': contentType } });
    // The await has to stay inside the try: a bare promise would be returned before it fails, and
    // the caller would get the parser's error in place of status 400.
    return await response.formData();
  } catch {
    return refuse(400, 'The body is no readable form');
  }
}

export function parseJson(body: Buffer | string): unknown {
  try {
    return JSON.parse(body.toString()) as unknown;
  } catch {
    return refuse(400, 'The body is no JSON text');
  }
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
