/*
 * Headers are built in layers: the base ones, the bearer token, the caller's own, then content
 * type and analytics. The signature comes last, because it covers the language and content type
 * settled before it, and it is made only if no Authorization has come from a token or the caller.
 * The options are read again at each call, and `deviceId` is the one state kept here, which
 * `Client` sets after a registration.
 */
import { ClientContentType } from '../api/content-types';
import { HeaderKeys } from '../api/header-keys';
import { mergeHeaders } from '../requests/headers';
import { hashBody, hmac } from '../crypto/digest';
import type { ConnectionOptions } from './connection-options';
import type { RequestOptions } from './request-options';

/** The platform answers with texts as they were written, not in the user's language. */
export const sourceLanguage = 'source';

interface OutgoingRequest extends Pick<RequestOptions, 'headers' | 'multipart' | 'analytics'> {
  method: string;
  url: string;
  /** As it will be sent. */
  body?: string | FormData;
  /**
   * JSON if left out; the signature covers this value, too.
   */
  contentType?: string;
  /**
   * Null and the empty string both count as no token, which leaves room for a signature.
   */
  accessToken?: string | null;
}

/** Writes the headers of every request, and signs the ones that go without an access token. */
export class ClientHeaders {
  deviceId: string | null = null;

  constructor(private readonly options: ConnectionOptions) {}

  /**
   * Builds a new `Headers` at each reading, so `getSigned` can add to the result without touching
   * later requests. A missing version or platform keeps its place between the bars.
   */
  get base(): Headers {
    const { appId, appVersion, platform, excludeKorvaneRequestHeaders } = this.options;
    const headers = new Headers({ [HeaderKeys.AcceptLanguage]: sourceLanguage });
    if (!excludeKorvaneRequestHeaders) {
      if (appId) headers.set(HeaderKeys.XKorvaneApp, [appId, appVersion, platform].join('|'));
      if (this.deviceId) headers.set(HeaderKeys.XKorvaneDevice, this.deviceId);
    }
    return headers;
  }

  async getSigned(request: OutgoingRequest): Promise<Headers> {
    const { accessToken, analytics, multipart, contentType = ClientContentType.ApplicationJson } = request;
    const bearer = accessToken ? { [HeaderKeys.Authorization]: `Bearer ${accessToken}` } : undefined;
    // The caller's headers come after the token, so an Authorization of theirs replaces the
    // bearer.
    const headers = mergeHeaders(this.base, bearer, request.headers);
    // The browser writes the content type of a form itself, with its boundary.
    if (!multipart) headers.set(HeaderKeys.ContentType, contentType);
    const origin = writeAnalytics(analytics);
    if (origin) headers.set(HeaderKeys.XKorvaneAnalytics, origin);

    const pair = this.signaturePair;
    if (pair && !headers.get(HeaderKeys.Authorization)) {
      // The offset is added: a device five minutes behind has 300000 and signs with the corrected
      // time.
      const time = new Date(Date.now() + (this.options.clockOffset ?? 0));
      await sign(headers, request, contentType, pair, time);
    }
    return headers;
  }

  /**
   * A whole API pair wins over the application's. Half a pair counts for nothing: `apiKey` without
   * `apiSecret` still signs with `appId` and `appSecret`, if both are there.
   */
  private get signaturePair(): SignaturePair | undefined {
    const { apiKey, apiSecret, appId, appSecret } = this.options;
    if (apiKey && apiSecret) return { key: apiKey, secret: apiSecret };
    return appId && appSecret ? { key: appId, secret: appSecret } : undefined;
  }
}

interface SignaturePair {
  key: string;
  secret: string;
}

async function sign(
  headers: Headers,
  { method, url, body }: OutgoingRequest,
  contentType: string,
  { key, secret }: SignaturePair,
  time: Date,
): Promise<void> {
  const date = time.toISOString();
  const { pathname, search, hostname } = new URL(url);
  const signed = [
    method.toUpperCase(),
    pathname,
    search.slice(1),
    `host:${hostname}`,
    `content-type:${contentType}`,
    `accept-language:${headers.get(HeaderKeys.AcceptLanguage) ?? ''}`,
    date,
    await hashBody(typeof body === 'string' ? body : null),
  ].join('\n');
  // The same string that was signed, since a time taken anew would not match the signature.
  headers.set(HeaderKeys.XKorvaneDate, date);
  headers.set(HeaderKeys.Authorization, `KORVANE ${key}:${await hmac(signed, secret)}`);
}

/**
 * Zero, false and empty texts are kept, as just null and undefined are dropped: `{ a: 0, b: null
 * }` gives `a=0`.
 */
const writeAnalytics = (analytics: RequestOptions['analytics'] = {}) =>
  Object.entries(analytics)
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]) => `${name}=${value}`)
    .join(';')
    // A header can hold nothing else, and the request would fail.
    .replace(/[^\x20-\x7e]+/gu, encodeURIComponent)
    .trim();
