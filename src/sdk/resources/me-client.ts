/*
 * Reads and changes the record, password, authenticator secret and permissions of one user.
 * Methods with an optional token leave it to `byLink` whether the request goes out for the
 * signed-in user or anonymously with the token as a parameter.
 */
import { APIPath } from '../api/api-path';
import type { UserInfo } from '../models/user-info';
import type { UserPermission } from '../models/user-permission';
import { answers } from '../requests/answers';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions } from '../transport/request-options';

/**
 * Serves both password methods; the type leaves it to the caller whether the old password goes
 * along.
 */
export interface PasswordChange {
  oldPassword?: string;
  password: string;
}

/**
 * The signed-in user's own record. Screens that are reached from an e-mailed link work before
 * anyone has signed in and give the link's token instead.
 */
export class MeClient {
  constructor(private readonly client: StrictClient) {}

  async get(token?: string): Promise<UserInfo> {
    return this.client.get(this.url(), { ...byLink(token), isAnswer: answers.record });
  }

  async update(user: Partial<UserInfo>, token?: string): Promise<UserInfo> {
    return this.client.put(this.url(), user, { ...byLink(token), isAnswer: answers.record });
  }

  async updatePassword(body: PasswordChange): Promise<UserInfo> {
    return this.client.patch(this.url(), body, { isAnswer: answers.none });
  }

  async resetPassword(body: PasswordChange, token: string): Promise<unknown> {
    // The options are written out here because `byLink` would turn an empty token into a request
    // without `anonymous`. A reset stays anonymous whatever the token is.
    return this.client.patch(this.url(APIPath.ResetPassword), body, {
      params: { token },
      anonymous: true,
      isAnswer: answers.none,
    });
  }

  /** Registers the secret of the user's authenticator. */
  async setVirtualMfaCode(secret: string): Promise<unknown> {
    return this.client.put(this.url(APIPath.MeVirtualMfaCode), { secret }, { isAnswer: answers.none });
  }

  async getPermissions(token?: string): Promise<UserPermission[]> {
    return this.client.get(this.url(APIPath.MePermissions), { ...byLink(token), isAnswer: answers.list });
  }

  private url(...segments: string[]): string {
    return this.client.buildUrl(APIPath.Me, ...segments);
  }
}

/**
 * An empty token counts as none. Spreading the undefined result adds nothing, so the methods above
 * need no check of their own. They may use this constant although it is declared below them,
 * because they run only once the module has been evaluated.
 */
const byLink = (token?: string): RequestOptions | undefined =>
  token ? { params: { token }, anonymous: true } : undefined;
