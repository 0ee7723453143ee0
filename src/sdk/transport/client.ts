import { APIPath } from '../api/api-path';
import { answers } from '../requests/answers';
import { appendParamsToUrl } from '../requests/params';
import type { OAuthWithCode, OAuthWithPassword, OAuthWithVirtualMfa, TokenResponse } from '../auth/grants';
import { MemoryTokenStorage } from '../auth/memory-token-storage';
import { OAuthRequestWrapper } from '../auth/oauth-request-wrapper';
import type { TokenStorage } from '../auth/token-storage';
import { ClientHeaders } from './client-headers';
import type { ConnectionOptions } from './connection-options';
import type { Interceptor } from './interceptor';
import { pathSegment } from './path-segment';
import { RequestManager } from './request-manager';
import type { RequestOptions, UploadOptions, UploadResult } from './request-options';

/** The one road to the platform: the resource clients only build addresses and bodies on it. */
export class Client implements TokenStorage {
  /** Run before and after each request, for a busy indicator. */
  start?: () => void;
  end?: () => void;

  private readonly headers: ClientHeaders;
  private readonly oauth: OAuthRequestWrapper;
  private readonly requests: RequestManager;

  constructor(
    private readonly options: ConnectionOptions,
    private readonly tokenStorage: TokenStorage = new MemoryTokenStorage(),
    interceptor?: Interceptor,
  ) {
    this.headers = new ClientHeaders(options);
    this.oauth = new OAuthRequestWrapper(options, this.headers, this);
    this.requests = new RequestManager(options, this.headers, this, this.oauth, interceptor);
  }

  get token(): string | null {
    return this.tokenStorage.token;
  }
  set token(value: string | null) {
    this.tokenStorage.token = value;
  }

  get limitedToken(): string | null {
    return this.tokenStorage.limitedToken;
  }
  set limitedToken(value: string | null) {
    this.tokenStorage.limitedToken = value;
  }

  get expiresAt(): string | null {
    return this.tokenStorage.expiresAt;
  }
  set expiresAt(value: string | null) {
    this.tokenStorage.expiresAt = value;
  }

  /** A token that can't be read, deciphered with an old secret perhaps, is none. */
  async getRefreshToken(): Promise<string | null> {
    try {
      return await this.tokenStorage.getRefreshToken();
    } catch {
      return null;
    }
  }

  setRefreshToken(value: string | null): Promise<void> {
    return this.tokenStorage.setRefreshToken(value);
  }

  authenticateWithPassword(body: OAuthWithPassword): Promise<TokenResponse> {
    return this.busyWhile(() => this.oauth.authWithPassword(body));
  }

  checkPassword(body: OAuthWithPassword): Promise<void> {
    return this.busyWhile(() => this.oauth.checkPassword(body));
  }

  authenticateWithCode(body: OAuthWithCode): Promise<TokenResponse> {
    return this.busyWhile(() => this.oauth.authWithCode(body));
  }

  authenticateWithVirtualMfa(body: OAuthWithVirtualMfa): Promise<TokenResponse> {
    return this.busyWhile(() => this.oauth.authWithVirtualMfa(body));
  }

  /** A token that is good now, for others than the platform; none when nobody is signed in. */
  getAccessToken(): Promise<string | null> {
    return this.requests.getAccessToken();
  }

  /** Settles when no renewal of the token is under way: a page that ends before that ends the session, too. */
  whenRenewed(): Promise<void> {
    return this.requests.whenRenewed();
  }

  /** For a page that is about to end: as `whenRenewed`, and none begins any more, nor does a sign-in. */
  endRenewals(): Promise<void> {
    this.oauth.endSignIns();
    return this.requests.endRenewals();
  }

  /** Every later request names the device. */
  async registerDevice(device: { id: string }): Promise<void> {
    await this.put(this.buildUrl(APIPath.Devices, device.id), device, {
      anonymous: true,
      isAnswer: answers.none,
    });
    this.headers.deviceId = device.id;
  }

  /** A short-lived token that opens `url` without an Authorization header. */
  async getDownloadToken(url: string): Promise<{ token: string }> {
    return this.post(this.buildUrl(APIPath.DownloadTokens), {
      body: { url },
      isAnswer: answers.withMember('token'),
    });
  }

  buildUrl(...segments: (string | number)[]): string {
    return [this.options.baseUrl, 'v0', ...segments.map(pathSegment)].join('/');
  }

  get<T>(url: string, options?: RequestOptions): Promise<T> {
    return this.send('GET', url, options);
  }

  post<T>(url: string, options?: RequestOptions): Promise<T> {
    return this.send('POST', url, options);
  }

  put<T>(url: string, body: unknown, options?: RequestOptions): Promise<T> {
    return this.send('PUT', url, { body, ...options });
  }

  patch<T>(url: string, body: unknown, options?: RequestOptions): Promise<T> {
    return this.send('PATCH', url, { body, ...options });
  }

  delete<T>(url: string, options?: RequestOptions): Promise<T> {
    return this.send('DELETE', url, options);
  }

  head(url: string, options?: RequestOptions): Promise<Headers> {
    return this.send('HEAD', url, { ...options, isAnswer: answers.none });
  }

  upload(file: File, url: string, options?: UploadOptions): Promise<UploadResult> {
    return this.requests.upload({ ...options, file, url });
  }

  send<T>(method: string, url: string, options?: RequestOptions): Promise<T> {
    const address = appendParamsToUrl(url, options?.params, options?.query);
    const send = () => this.requests.send({ ...options, method, url: address }) as Promise<T>;
    return options?.skipExecutionEmit ? send() : this.busyWhile(send);
  }

  private async busyWhile<T>(work: () => Promise<T>): Promise<T> {
    this.start?.();
    try {
      return await work();
    } finally {
      this.end?.();
    }
  }
}
