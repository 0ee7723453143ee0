/*
 * Manages user accounts: single records, lists, files, and additions or invitations in bulk. Most
 * methods build an address with `url` and send one request. The four bulk methods share
 * `sendList`, with either a list of users or the form from `csvForm` as the body, and return a
 * result in which the count and the error list are filled in. Download and attachment addresses
 * are composed without a request.
 */
import { APIPath } from '../api/api-path';
import { ClientContentType, Formats } from '../api/content-types';
import { QueryParams } from '../api/query-params';
import { answers } from '../requests/answers';
import { composeDownloadUrl } from '../requests/params';
import { ErrorType } from '../errors/error-type';
import type { KnError } from '../errors/kn-error';
import type { Unsaved } from '../models/unsaved';
import type { UserAuthProviderInfo } from '../models/user-auth-provider-info';
import type { UserInfo } from '../models/user-info';
import type { UsersBulkResult } from '../models/users-bulk-result';
import type { Query } from '../query/query';
import { stringifyQuery } from '../query/stringify-query';
import { patience } from '../transport/patience';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions, UploadOptions, UploadResult } from '../transport/request-options';

/**
 * Defaults for the bulk requests. `sendList` spreads them before its options, so members given
 * there take their place.
 */
const ofList = { patience: patience.userList, isAnswer: answers.withMember('successCount') };

export class UsersClient {
  constructor(private readonly client: StrictClient) {}

  async query(query?: Query, options?: RequestOptions): Promise<UserInfo[]> {
    return this.client.get(this.url(), { ...options, query: stringifyQuery(query), isAnswer: answers.list });
  }

  async count(query?: Query, options?: RequestOptions): Promise<number> {
    // A caller's `patience` replaces this one because the spread follows it; the query and the
    // answer rule cannot be replaced.
    return this.client.get(this.url(APIPath.ResourcesCount), {
      patience: patience.summary,
      ...options,
      query: stringifyQuery(query),
      isAnswer: answers.count,
    });
  }

  async get(id: string, options?: RequestOptions): Promise<UserInfo> {
    return this.client.get(this.url(id), { ...options, isAnswer: answers.record });
  }

  async getByUsername(username: string, options?: RequestOptions): Promise<UserInfo> {
    return this.client.get(this.url(APIPath.UsersUsername, username), {
      ...options,
      isAnswer: answers.record,
    });
  }

  /** Whether a user has the address. */
  async checkEmail(email: string, options?: RequestOptions): Promise<boolean> {
    try {
      // The status alone settles the question, so the answer of the HEAD request is not looked at.
      await this.client.head(this.url(APIPath.UsersEmails, email), options);
      return true;
    } catch (error) {
      // Only "not found" means no. Other failures are thrown on, as a lost connection would
      // otherwise read as an address that nobody has. The `?.` covers a thrown undefined, which
      // would raise a new error here.
      if ((error as KnError | undefined)?.type === ErrorType.NotFound) return false;
      throw error;
    }
  }

  async getAuthProviders(id: string, options?: RequestOptions): Promise<UserAuthProviderInfo[]> {
    return this.client.get(this.url(id, APIPath.UsersAuthProviders), { ...options, isAnswer: answers.list });
  }

  async save(user: Unsaved<UserInfo>, options?: RequestOptions): Promise<UserInfo> {
    const request = { ...options, isAnswer: answers.record };
    // A user with an id is put at its own address; a missing or empty id means a new user, posted
    // to the list. `put` takes the body as an argument, while `post` finds it among the options.
    return user.id
      ? this.client.put(this.url(user.id), user, request)
      : this.client.post(this.url(), { ...request, body: user });
  }

  async delete(id: string, options?: RequestOptions): Promise<unknown> {
    return this.client.delete(this.url(id), { ...options, isAnswer: answers.none });
  }

  /** Has the platform e-mail a link with which the user sets a new password. */
  async resetPassword(username: string, options?: RequestOptions): Promise<unknown> {
    const url = this.url(APIPath.UsersUsername, username, APIPath.ResetPassword);
    // Anonymous, since someone who has lost the password cannot sign in first.
    return this.client.post(url, { ...options, anonymous: true, isAnswer: answers.none });
  }

  async bulkAdd(users: Partial<UserInfo>[], options?: RequestOptions): Promise<UsersBulkResult> {
    return this.sendList(APIPath.UsersBulk, { ...options, body: users });
  }

  async bulkAddCsv(file: File, extra?: unknown, options?: RequestOptions): Promise<UsersBulkResult> {
    // Goes to the same address as `bulkAdd`. The members from `csvForm` follow the caller's
    // options, so the form and its `multipart` flag hold.
    return this.sendList(APIPath.UsersBulk, { ...options, ...csvForm(file, extra) });
  }

  async bulkInvite(users: Partial<UserInfo>[], options?: RequestOptions): Promise<UsersBulkResult> {
    // Differs from `bulkAdd` in the address alone, which decides between adding and inviting.
    return this.sendList(APIPath.UsersBulkInvite, { ...options, body: users });
  }

  async bulkInviteCsv(file: File, extra?: unknown, options?: RequestOptions): Promise<UsersBulkResult> {
    return this.sendList(APIPath.UsersBulkInvite, { ...options, ...csvForm(file, extra) });
  }

  async uploadAttachment(userId: string, file: File, options?: UploadOptions): Promise<UploadResult> {
    return this.client.upload(file, this.url(userId, APIPath.UsersFiles), options);
  }

  getAttachmentUrl(userId: string, id: string): string {
    // Part of the address, so that a plain link can open the file without a header. The token is
    // the one held at this moment, so an address built earlier does not follow a later change.
    // Encoding keeps characters such as & and + from altering the query.
    const token = encodeURIComponent(this.client.token ?? '');
    return `${this.url(userId, APIPath.UsersFiles, id)}?${QueryParams.AccessToken}=${token}`;
  }

  getDownloadUrl(query?: Query, format = Formats.Csv): string {
    return composeDownloadUrl(this.url(), format, query);
  }

  private async sendList(path: APIPath, options: RequestOptions): Promise<UsersBulkResult> {
    // Typed as partial because members may be missing. An answer of { successCount: 3 } becomes {
    // successCount: 3, errors: [] }, so callers can go through `errors` without a check.
    const result = await this.client.post<Partial<UsersBulkResult>>(this.url(path), {
      ...ofList,
      ...options,
    });
    // Where all went well, the answer may have no list.
    return { successCount: 0, ...result, errors: result.errors ?? [] };
  }

  private url(...segments: string[]): string {
    return this.client.buildUrl(APIPath.Users, ...segments);
  }
}

function csvForm(file: File, extra: unknown): RequestOptions {
  const body = new FormData();
  body.append(Formats.Csv, file);
  // Without `extra` the form has the file as its only part; null, 0 and an empty string count as
  // absent too.
  if (extra) {
    // A Blob gives the part its own JSON content type; a bare string would be sent as a text field
    // without one.
    body.append(Formats.Json, new Blob([JSON.stringify(extra)], { type: ClientContentType.ApplicationJson }));
  }
  return { body, multipart: true };
}
