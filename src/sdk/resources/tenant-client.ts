/*
 * Reads what is set up for the whole tenant, such as its settings, projects, roles, claims and
 * assets, and obtains the state for a sign-in. Plain reads go through the private `get`, which
 * takes the answer rule first and the address segments after it. Methods that need options, a
 * query or an anonymous request call the client themselves. No answers are kept here between
 * calls.
 */
import { APIPath } from '../api/api-path';
import type { AllowedFileType } from '../models/allowed-file-type';
import type { Asset } from '../models/asset';
import type { ClaimConfig } from '../models/claim-config';
import type { ProjectInfo } from '../models/project-info';
import type { Role } from '../models/role';
import type { TenantSettings } from '../models/tenant-settings';
import type { Query } from '../query/query';
import { stringifyQuery } from '../query/stringify-query';
import { type AnswerRule, answers } from '../requests/answers';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions } from '../transport/request-options';

/** What belongs to the tenant as a whole. */
export class TenantClient {
  constructor(private readonly client: StrictClient) {}

  async getSettings(): Promise<TenantSettings> {
    const url = this.client.buildUrl(APIPath.Settings);
    // Anonymous, so that the settings can be read before anyone has signed in.
    return this.client.get(url, { anonymous: true, isAnswer: answers.withMember('name') });
  }

  async getAllowedFileTypes(): Promise<AllowedFileType[]> {
    // Lies below the settings in the address but, unlike them, is not asked for anonymously.
    return this.get(answers.list, APIPath.Settings, APIPath.SettingsAllowedFileTypes);
  }

  async getProjects(): Promise<ProjectInfo[]> {
    return this.get(answers.list, APIPath.Projects);
  }

  async getProject(id: string): Promise<ProjectInfo> {
    return this.get(answers.record, APIPath.Projects, id);
  }

  /** The state that a sign-in through the platform's directory service has to carry. */
  async getOIDCState(returnUrl: string, extra?: Record<string, unknown>): Promise<{ state: string }> {
    const url = this.client.buildUrl(APIPath.Oidc, APIPath.OidcStates);
    // Anonymous because the state is needed before the sign-in is done. `extra` is spread last, so
    // a `returnUrl` in it would replace the argument.
    return this.client.post(url, {
      body: { returnUrl, ...extra },
      anonymous: true,
      isAnswer: answers.withMember('state'),
    });
  }

  async getGeoRegions(projectId: string): Promise<Record<string, unknown>[]> {
    // The project id has to be passed in, since this client knows no current project.
    return this.get(answers.list, APIPath.Projects, projectId, APIPath.GeoRegions);
  }

  async getBeaconRegions(projectId: string): Promise<Record<string, unknown>[]> {
    return this.get(answers.list, APIPath.Projects, projectId, APIPath.BeaconRegions);
  }

  async getAsset(id: string, options?: RequestOptions): Promise<Asset> {
    const url = this.client.buildUrl(APIPath.Assets, id);
    // `ContentClient.getAssetUrl` returns the `url` member without a check of its own, so the rule
    // here has to go on asking for it.
    return this.client.get(url, { ...options, isAnswer: answers.withMember('url') });
  }

  async queryAsset(query?: Query): Promise<Asset[]> {
    return this.client.get(this.client.buildUrl(APIPath.Assets), {
      query: stringifyQuery(query),
      isAnswer: answers.list,
    });
  }

  async getRoles(options?: RequestOptions): Promise<Role[]> {
    // Calls the client directly because the private `get` has no place for options.
    return this.client.get(this.client.buildUrl(APIPath.Roles), { ...options, isAnswer: answers.list });
  }

  async getUserClaims(options?: RequestOptions): Promise<ClaimConfig[]> {
    return this.client.get(this.client.buildUrl(APIPath.UserClaims), { ...options, isAnswer: answers.list });
  }

  async getUserClaim(id: string): Promise<ClaimConfig> {
    return this.get(answers.record, APIPath.UserClaims, id);
  }

  /**
   * The compiler does not tie `T` to the rule, so each caller must pass one that fits its return
   * type, such as `answers.list` for an array.
   */
  private async get<T>(isAnswer: AnswerRule, ...segments: string[]): Promise<T> {
    return this.client.get(this.client.buildUrl(...segments), { isAnswer });
  }
}
