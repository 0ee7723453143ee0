import { addSeconds, formatRFC3339 } from 'date-fns';
import { APIPath } from '../api/api-path';
import { ClientContentType } from '../api/content-types';
import { HeaderKeys } from '../api/header-keys';
import { QueryParams } from '../api/query-params';
import { endsSession } from '../errors/judge-failure';
import { answers } from '../requests/answers';
import { checkResponse, getAnswer } from '../requests/response';
import type { ClientHeaders } from '../transport/client-headers';
import type { ConnectionOptions } from '../transport/connection-options';
import { type Limits, fetchWhole, patience } from '../transport/patience';
import {
  GrantType,
  type OAuthWithCode,
  type OAuthWithPassword,
  type OAuthWithRefreshToken,
  type OAuthWithVirtualMfa,
  type TokenResponse,
} from './grants';
import type { TokenStorage } from './token-storage';

/** The platform says with the first that it takes the refresh token no more. */
const renewalRefusals = [400, 401, 403];

/** Tokens are renewed this much before the platform stops taking them. */
const safetySeconds = 5;

/** Asks the platform for tokens and keeps what it answers. */
export class OAuthRequestWrapper {
  private untilEnd?: Promise<never>;

  constructor(
    private readonly options: ConnectionOptions,
    private readonly headers: ClientHeaders,
    private readonly tokens: TokenStorage,
  ) {}

  authWithPassword(body: OAuthWithPassword): Promise<TokenResponse> {
    return this.signIn(GrantType.Password, { ...body });
  }

  authWithCode(body: OAuthWithCode): Promise<TokenResponse> {
    return this.signIn(GrantType.AuthorizationCode, { ...body });
  }

  async authWithVirtualMfa({ mfa_token }: OAuthWithVirtualMfa): Promise<TokenResponse> {
    const access_token = this.tokens.token || this.tokens.limitedToken;
    if (!access_token) throw new Error('No Access Token');
    return this.signIn(GrantType.MfaVirtual, { mfa_token, access_token });
  }

  /** Its outcome no longer counts once somebody has signed out, or in anew. */
  async authWithRefreshToken(body: OAuthWithRefreshToken): Promise<TokenResponse> {
    const renewed = this.tokens.token;
    const counts = () => this.tokens.token === renewed;
    const granting = this.grant(GrantType.RefreshToken, { ...body }, { patience: patience.renewal });
    const answer = await granting.catch(async (error) => {
      if (counts() && endsSession(error, renewalRefusals)) await this.clear();
      throw error;
    });
    if (counts()) await this.store(answer);
    return answer;
  }

  /** Fails for a wrong one. Nothing of the session changes; who must also give a code knows the password too. */
  async checkPassword(body: OAuthWithPassword): Promise<void> {
    await this.grant(GrantType.Password, { ...body });
  }

  /** For a page that is about to end: the next one needs a code that serves once. */
  endSignIns(): void {
    this.untilEnd = new Promise(() => undefined);
  }

  /** A refusal leaves who is signed in as it was: the next try may be right. */
  private async signIn(type: GrantType, fields: Record<string, string | undefined>): Promise<TokenResponse> {
    await this.untilEnd;
    const answer = await this.grant(type, fields);
    // It begins a session, and renews none.
    if (!answer.mfa_challenge) void this.tokens.setRefreshToken(null);
    await this.store(answer);
    return answer;
  }

  private async grant(
    grant_type: GrantType,
    fields: Record<string, string | undefined>,
    limits?: Limits,
  ): Promise<TokenResponse> {
    const body = { [QueryParams.ClientId]: this.options.appId, grant_type, ...fields };
    const response = await checkResponse(await this.post(body, limits));
    return (await getAnswer(response, answers.withMember('access_token'))) as TokenResponse;
  }

  private post(fields: Record<string, string | undefined>, limits?: Limits): Promise<Response> {
    const headers = this.headers.base;
    headers.set(HeaderKeys.ContentType, ClientContentType.ApplicationXWwwFormUrlencoded);
    const given = Object.entries(fields).filter((field): field is [string, string] => !!field[1]);
    const request = { method: 'POST', headers, body: new URLSearchParams(given).toString() };
    return fetchWhole(`${this.options.baseUrl}/${APIPath.Oauth}`, request, limits);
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
