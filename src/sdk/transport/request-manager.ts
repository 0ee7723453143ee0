import { APIPath } from '../api/api-path';
import { checkResponse, getAnswer } from '../requests/response';
import { lockManagerFactory } from '../auth/lock-manager-factory';
import type { OAuthRequestWrapper } from '../auth/oauth-request-wrapper';
import type { TokenStorage } from '../auth/token-storage';
import { ErrorType } from '../errors/error-type';
import { getKnRequestErrorByStatusCode, isAbortError } from '../errors/ensure-error';
import { judgeFailure } from '../errors/judge-failure';
import type { KnRequestError } from '../errors/kn-error';
import type { ClientHeaders } from './client-headers';
import type { ConnectionOptions } from './connection-options';
import type { Interceptor } from './interceptor';
import { outliveLeave } from './page-leave';
import { fetchWhole, withPatience } from './patience';
import type { RequestOptions, UploadResult } from './request-options';
import { UploadLine } from './upload-line';
import type { UploadRequest } from './uploader';

export interface TransportRequest extends RequestOptions {
  method: string;
  url: string;
}

/**
 * Browsers hand a lock to the next tab sooner than what its last holder stored. A tab that read too
 * early would spend the refresh token a second time.
 */
const storageDelay = 100;

/** A web filter may say the same, and knows nothing of tokens. */
const isTokenRefusal = (error: unknown) =>
  (error as KnRequestError | undefined)?.code === 401 && judgeFailure(error) !== 'out of reach';

/** Gateways say 401 without the platform's words, which its own answer to a HEAD lacks, too. */
const isPlatformRefusal = (error: unknown) => (error as KnRequestError).type === ErrorType.Unauthorized;

interface Attempt<T> {
  exchange: (token: string | null) => Promise<T>;
  /** Absent when a failure is final. */
  resend?: () => Promise<T>;
  anonymous?: boolean;
  /** Goes to a service beside the platform, which may refuse a token that is good. */
  isForeign?: boolean;
  /** Does no harm when the platform has had it already. */
  isRepeatable: boolean;
}

/** Sends requests with a token that is good, and once more when the platform finds that it was not. */
export class RequestManager {
  private readonly line = new UploadLine();
  private readonly locks = lockManagerFactory();
  /** Every request that needs a new token waits for the same one. */
  private pendingRefresh?: Promise<string | null>;
  /** Also while nobody waits for it any more. */
  private renewal?: Promise<unknown>;

  constructor(
    private readonly options: ConnectionOptions,
    private readonly headers: ClientHeaders,
    private readonly tokens: TokenStorage,
    private readonly oauth: OAuthRequestWrapper,
    private readonly interceptor?: Interceptor,
  ) {}

  send(request: TransportRequest, interceptUnauthorized = true): Promise<unknown> {
    return this.attempt({
      exchange: (token) => this.exchange(request, token),
      resend: interceptUnauthorized ? () => this.send(request, false) : undefined,
      anonymous: request.anonymous,
      isForeign: !request.url.startsWith(`${this.options.baseUrl}/v0/`),
      isRepeatable: request.method !== 'POST',
    });
  }

  upload(request: UploadRequest, retry = true): Promise<UploadResult> {
    return this.attempt({
      exchange: (accessToken) => this.line.upload({ ...request, accessToken, appId: this.options.appId }),
      resend: retry ? () => this.upload(request, false) : undefined,
      isRepeatable: true,
    });
  }

  private attempt<T>(attempt: Attempt<T>): Promise<T> {
    const run = () => this.run(attempt);
    const outcome = attempt.isRepeatable ? outliveLeave(run) : run();
    return this.interceptor ? this.interceptor.intercept(outcome) : outcome;
  }

  private async run<T>({ exchange, resend, anonymous, isForeign }: Attempt<T>): Promise<T> {
    const token = await this.getAccessToken().catch((error) => {
      if (anonymous) return null;
      throw error;
    });
    try {
      return await exchange(token);
    } catch (error) {
      // A numeric type makes an abort pass for an error of the family, so that nobody wraps it.
      if (isAbortError(error)) throw Object.assign(error, { type: DOMException.ABORT_ERR });
      if (!resend || !isTokenRefusal(error)) throw error;
      // Where nothing can take the place of the token, asking for another ends the session: a matter for the platform.
      const isOver = async () => !isForeign && (isPlatformRefusal(error) || (await this.isRefused(token)));
      if (!(await this.tokens.getRefreshToken()) && !(await isOver())) throw error;
      if (!(await this.getAccessToken(token)) && !anonymous) throw error;
      return resend();
    }
  }

  private isRefused(token: string | null): Promise<boolean> {
    const request = { method: 'GET', url: `${this.options.baseUrl}/v0/${APIPath.Me}` };
    return this.exchange(request, token).then(() => false, isPlatformRefusal);
  }

  private async exchange(request: TransportRequest, accessToken: string | null): Promise<unknown> {
    const { method, url, multipart, anonymous, isAnswer } = request;
    if (!accessToken && !anonymous && !this.options.apiSecret) throw getKnRequestErrorByStatusCode(401);

    const body = multipart ? (request.body as FormData) : JSON.stringify(request.body);
    const headers = await this.headers.getSigned({ ...request, body, accessToken });
    const response = await checkResponse(await fetchWhole(url, { method, headers, body }, request));
    return method === 'HEAD' ? response.headers : getAnswer(response, isAnswer);
  }

  /** @param refused the token that a request was just refused with: it has to be another one */
  async getAccessToken(refused?: string | null): Promise<string | null> {
    if (this.pendingRefresh) return this.pendingRefresh;
    const token = this.tokens.token;
    if (!token) return null;
    if (token !== refused && !this.isExpired()) return token;
    const renewal = this.refreshAccessToken(token).finally(
      () => (this.pendingRefresh = this.renewal = undefined),
    );
    this.renewal = renewal;
    // Who waits goes on as without a network, while the renewal itself may still arrive.
    this.pendingRefresh = withPatience(() => renewal);
    return this.pendingRefresh;
  }

  async whenRenewed(): Promise<void> {
    while (this.renewal) await this.renewal.catch(() => undefined);
  }

  async endRenewals(): Promise<void> {
    await this.whenRenewed();
    this.pendingRefresh = new Promise(() => undefined);
  }

  private isExpired(): boolean {
    // An unreadable moment is NaN, which compares false.
    return !(Date.parse(this.tokens.expiresAt ?? '') >= Date.now());
  }

  /** Gives no token when the platform refused a new one, and fails when it could not be asked. */
  private refreshAccessToken(oldToken: string): Promise<string | null> {
    return this.locks.request('KorvaneRefreshToken', async () => {
      await new Promise((resolve) => setTimeout(resolve, storageDelay));
      const refresh_token = await this.tokens.getRefreshToken();
      // Another tab may have refreshed, or signed out, while this one waited.
      if (this.tokens.token === oldToken) {
        // Nothing can take the place of the token: nobody is signed in any more.
        if (!refresh_token) return (this.tokens.token = null);
        try {
          await this.oauth.authWithRefreshToken({ refresh_token });
        } catch (error) {
          if (this.tokens.token === oldToken) throw error;
        }
      }
      return this.tokens.token;
    });
  }
}
