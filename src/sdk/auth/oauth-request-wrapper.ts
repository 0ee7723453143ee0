import { addSeconds, formatRFC3339 } from 'date-fns';
import { APIPath } from '../api/api-path';
import { ClientContentType } from '../api/content-types';
import { HeaderKeys } from '../api/header-keys';
import { QueryParams } from '../api/query-params';
import { getError } from '../requests/response';
import type { ClientHeaders } from '../transport/client-headers';
import type { ConnectionOptions } from '../transport/connection-options';
import {
  GrantType,
  type OAuthWithCode,
  type OAuthWithPassword,
  type OAuthWithRefreshToken,
  type OAuthWithVirtualMfa,
  type TokenResponse,
} from './grants';
import type { TokenStorage } from './token-storage';

/** Only these say that the user may no longer be signed in; a busy or broken platform says nothing. */
const refusals = [400, 401, 403];

/** Tokens are renewed this much before the platform stops taking them. */
const safetySeconds = 5;

/** Asks the platform for tokens and keeps what it answers. */
export class OAuthRequestWrapper {
  constructor(
    private readonly options: ConnectionOptions,
    private readonly headers: ClientHeaders,
    private readonly tokens: TokenStorage,
  ) {}

  authWithPassword(body: OAuthWithPassword): Promise<TokenResponse> {
    return this.grant(GrantType.Password, { ...body });
  }

  authWithCode(body: OAuthWithCode): Promise<TokenResponse> {
    return this.grant(GrantType.AuthorizationCode, { ...body });
  }

  async authWithVirtualMfa({ mfa_token }: OAuthWithVirtualMfa): Promise<TokenResponse> {
    const access_token = this.tokens.token || this.tokens.limitedToken;
    if (!access_token) throw new Error('No Access Token');
    return this.grant(GrantType.MfaVirtual, { mfa_token, access_token });
  }

  /** Its outcome no longer counts once somebody has signed out, or in anew. */
  authWithRefreshToken(body: OAuthWithRefreshToken): Promise<TokenResponse> {
    const renewed = this.tokens.token;
    return this.grant(GrantType.RefreshToken, { ...body }, () => this.tokens.token === renewed);
  }

  private async grant(
    grant_type: GrantType,
    fields: Record<string, string | undefined>,
    counts = () => true,
  ): Promise<TokenResponse> {
    const response = await this.post({ [QueryParams.ClientId]: this.options.appId, grant_type, ...fields });
    if (!response.ok) {
      if (refusals.includes(response.status) && counts()) await this.clear();
      throw await getError(response);
    }
    const answer = (await response.json()) as TokenResponse;
    if (counts()) await this.store(answer);
    return answer;
  }

  private post(fields: Record<string, string | undefined>): Promise<Response> {
    const headers = this.headers.base;
    headers.set(HeaderKeys.ContentType, ClientContentType.ApplicationXWwwFormUrlencoded);
    const given = Object.entries(fields).filter((field): field is [string, string] => !!field[1]);
    return fetch(`${this.options.baseUrl}/${APIPath.Oauth}`, {
      method: 'POST',
      headers,
      body: new URLSearchParams(given).toString(),
    });
  }

  private async store(answer: TokenResponse): Promise<void> {
    if (answer.mfa_challenge) {
      this.tokens.limitedToken = answer.access_token;
      return;
    }
    this.tokens.limitedToken = null;
    // In this order, so that no other tab takes the new token for an expired one.
    this.tokens.expiresAt = formatRFC3339(addSeconds(new Date(), answer.expires_in - safetySeconds));
    this.tokens.token = answer.access_token;
    await this.tokens.setRefreshToken(answer.refresh_token ?? null);
    // The user may have signed out while it was enciphered.
    if (!this.tokens.token) await this.tokens.setRefreshToken(null);
  }

  private async clear(): Promise<void> {
    this.tokens.expiresAt = null;
    this.tokens.token = null;
    await this.tokens.setRefreshToken(null);
  }
}
