import { InjectionToken } from '@angular/core';
import { ClaimConfig, Company, Role, UserInfo } from '@sdk';

/** What the forms of users ask the platform. */
export interface UserProvisioningProvider {
  queryRoles(query?: string): Promise<Role[]>;
  /** The companies that a text finds, among those with the given identifiers when there are any. */
  queryCompanies(query?: string, ids?: string[]): Promise<Company[]>;
  getUserClaimConfig(): Promise<ClaimConfig[]>;
  /** Fails with the type `NotFound` when nobody has the name. */
  getUserByUsername(username: string): Promise<UserInfo>;
  getCompany?(id: string): Promise<Company>;
  /** Whether a user has the address. */
  checkEmail(email: string): Promise<boolean>;
}

export const UserProvisioningProvider = new InjectionToken<UserProvisioningProvider>(
  'UserProvisioningProvider',
);
