import { Service, inject } from '@angular/core';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';
import { ClaimConfig, Role, getRoleWithDisplay } from '@sdk';
import { UserFormProvider } from './user-form-provider';
import { UserProvisioningProvider } from './user-provisioning-provider';

/** The tenant's roles and kinds of claims, as far as the signed-in user may list them. Forms of users wait for it. */
@Service()
export class UserProvisioningCache {
  roles: Role[] = [];
  rolesByName = new Map<string, Role>();
  userClaims: ClaimConfig[] = [];
  isFeatureFlagCompaniesEnabled = false;
  loaded = false;

  private readonly provider = inject(UserProvisioningProvider);
  private readonly permissions = inject(UserFormProvider);
  private readonly flags = inject(FeatureFlagService);

  private loading?: Promise<void>;
  /** What began before a sign-out must not fill the lists of the next user. */
  private signIn = {};

  /** Loads once; after a failure, the next call tries again. */
  init(): Promise<void> {
    this.loading ??= this.load(this.signIn);
    return this.loading;
  }

  clear(): void {
    this.signIn = {};
    this.loading = undefined;
    this.fill([], []);
    this.loaded = false;
  }

  private async load(signIn: object): Promise<void> {
    const { permissions, provider, flags } = this;
    try {
      const [roles, claims, companies] = await Promise.all([
        permissions.canListRoles() ? provider.queryRoles() : [],
        permissions.canListClaims() ? provider.getUserClaimConfig() : [],
        flags.isEnabled('companies'),
      ]);
      if (signIn !== this.signIn) return;
      this.fill(roles.map(getRoleWithDisplay), claims);
      this.isFeatureFlagCompaniesEnabled = companies;
      this.loaded = true;
    } catch (error) {
      if (signIn === this.signIn) this.loading = undefined;
      throw error;
    }
  }

  private fill(roles: Role[], claims: ClaimConfig[]): void {
    this.roles = roles;
    this.rolesByName = new Map(roles.map((role) => [role.name, role]));
    this.userClaims = claims;
  }
}
