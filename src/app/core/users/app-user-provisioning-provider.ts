/*
 * Fetches roles, companies, claims and users for the user forms through the platform's clients.
 * Two public switches, both off at first, let the opener of a form suppress the lookups by
 * username and by email; they are read at each call, so they take effect at once.
 */
import { Service, inject } from '@angular/core';
import { UserProvisioningProvider } from '@library/user-provisioning/user-provisioning-provider';
import {
  ClaimConfig,
  CompaniesClient,
  Company,
  CompanyStatus,
  ErrorType,
  KnError,
  Query,
  Role,
  SortDirections,
  TenantClient,
  UserInfo,
  UsersClient,
} from '@sdk';

/** Asks the platform what the forms of users need to know. */
@Service()
export class AppUserProvisioningProvider implements UserProvisioningProvider {
  /** Who follows an invitation is not signed in, and may not ask about other users. */
  skipGetUserByUsername = false;
  skipCheckEmail = false;

  private readonly tenant = inject(TenantClient);
  private readonly companies = inject(CompaniesClient);
  private readonly users = inject(UsersClient);

  async queryRoles(query = ''): Promise<Role[]> {
    // All roles are fetched and then filtered here, regardless of case; an empty query matches
    // every name.
    const roles = await this.tenant.getRoles();
    return roles.filter(({ name }) => name.toLowerCase().includes(query.toLowerCase()));
  }

  /**
   * Inactive companies are left out even when their ids are asked for. An empty text or list of
   * ids adds no condition, so the query is not narrowed to nothing.
   */
  queryCompanies(text?: string, ids: string[] = []): Promise<Company[]> {
    const query = new Query().sort('name', SortDirections.Ascending).ne('status', CompanyStatus.Inactive);
    if (text) query.q(text);
    if (ids.length) query.in('id', ids);
    return this.companies.query(query);
  }

  getUserClaimConfig(): Promise<ClaimConfig[]> {
    return this.tenant.getUserClaims();
  }

  async getUserByUsername(username: string): Promise<UserInfo> {
    // Answers as if the name were unknown, without a request. As the method is async, the caller
    // gets a rejected promise.
    if (this.skipGetUserByUsername) throw new KnError('user not found', ErrorType.NotFound);
    return this.users.getByUsername(username);
  }

  getCompany(id: string): Promise<Company> {
    return this.companies.get(id);
  }

  async checkEmail(email: string): Promise<boolean> {
    // With the switch on, the answer is false and no request is made.
    return !this.skipCheckEmail && this.users.checkEmail(email);
  }
}
