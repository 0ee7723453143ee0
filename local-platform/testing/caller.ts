/*
 * Sends requests to a running platform and hands back status, headers and the decoded body. Both
 * ways of proving who calls end in the same call method: a bearer token, which signIn obtains
 * through grant, or an application signature, which signed computes. The signature covers header
 * values that call sets itself, so the two methods must be changed together.
 */
import { createHash, createHmac } from 'node:crypto';
import { demo } from '../content/demo.ts';
import { demoPassword } from '../content/users.ts';

/**
 * Takes the first application of the demo content; grant names it and signed uses its secret as
 * the key.
 */
export const [[applicationId, applicationSecret]] = Object.entries(demo.applications);

export interface Reply {
  status: number;
  headers: Headers;
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- specs look into answers of every shape
  body: any;
}

interface CallOptions {
  token?: string;
  body?: unknown;
  headers?: Record<string, string>;
}

/** Calls a platform the way its specs need it, in few words. */
export class Caller {
  readonly url: string;

  constructor(url: string) {
    this.url = url;
  }

  async call(method: string, path: string, { token, body, headers }: CallOptions = {}): Promise<Reply> {
    // Forms go to fetch as they are and without a content type, because fetch derives it,
    // including the boundary that separates the parts of a FormData.
    const isRaw = body instanceof FormData || body instanceof URLSearchParams;
    // Undefined sends no body at all, whereas null is sent as the JSON text null. Headers given by
    // the caller are spread last and so win.
    const response = await fetch(this.url + path, {
      method,
      headers: {
        'accept-language': 'source',
        ...(isRaw ? {} : { 'content-type': 'application/json' }),
        ...(token ? { authorization: `Bearer ${token}` } : {}),
        ...headers,
      },
      body: isRaw ? body : body === undefined ? undefined : JSON.stringify(body),
    });
    const isJson = response.headers.get('content-type') === 'application/json';
    // An answer to HEAD has no content, which json() could not parse.
    const answer = isJson && method !== 'HEAD' ? await response.json() : await response.text();
    return { status: response.status, headers: response.headers, body: answer };
  }

  grant(grantType: string, fields: Record<string, string>): Promise<Reply> {
    const body = new URLSearchParams({ client_id: applicationId, grant_type: grantType, ...fields });
    return this.call('POST', '/oauth', { body });
  }

  /** The access token of a demo user. */
  async signIn(username: string): Promise<string> {
    const { body } = await this.grant('password', { username, password: demoPassword });
    return body.access_token;
  }

  signed(
    method: string,
    path: string,
    { body, headers }: CallOptions = {},
    date = new Date(),
  ): Promise<Reply> {
    const [pathname, query = ''] = path.split('?');
    // The order of these lines is part of what is signed. For GET /v0/me?token=x they start with
    // GET, /v0/me and token=x; without a body the last line stays empty. The body is hashed from
    // the same JSON text that call sends.
    const signed = [
      method,
      pathname,
      query,
      'host:localhost',
      'content-type:application/json',
      'accept-language:source',
      date.toISOString(),
      body === undefined ? '' : createHash('sha256').update(JSON.stringify(body)).digest('base64'),
    ].join('\n');
    const signature = createHmac('sha256', applicationSecret).update(signed).digest('base64');
    return this.call(method, path, {
      body,
      headers: {
        'x-korvane-date': date.toISOString(),
        authorization: `KORVANE ${applicationId}:${signature}`,
        ...headers,
      },
    });
  }
}
