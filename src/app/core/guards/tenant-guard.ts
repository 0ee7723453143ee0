import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { ensureKnError } from '@sdk';
import { Config } from '../config/app-config';
import { ErrorService } from '../errors/error-service';
import { signInSegment, tenantSelectorSegment } from '../route-segments';
import { Authentication } from '../session/auth-service';
import { TenantSettingsService } from '../session/tenant-settings-service';
import { UserAccessManager } from '../session/user-access-manager';

/**
 * Makes sure that the tenant is known. Where the build fixes it, somebody is signed in or the platform has decided
 * nothing, missing settings lock nobody out: the sign-in area tells about them and offers another try.
 */
export const tenantGuard: CanActivateFn = async (route) => {
  const settings = inject(TenantSettingsService);
  const platform = inject(Config).korvane;
  const auth = inject(Authentication);
  const access = inject(UserAccessManager);
  const router = inject(Router);
  const errors = inject(ErrorService);

  const { iss, tenant } = route.queryParams;
  // An address must not take a signed-in user to another tenant.
  const isInvited = iss && tenant && !auth.isAuthenticated;
  try {
    if (isInvited) await settings.setTenant(tenant);
    else if (platform.tenant && platform.tenantSettings) void settings.sync();
    else await settings.sync();
    return true;
  } catch (failure) {
    if (platform.tenant || isInvited) access.showError(ensureKnError(failure));
    if (!isInvited) {
      const isKnown = platform.tenant && (auth.isAuthenticated || errors.explainDelay(failure));
      if (platform.isTenantFixed || isKnown) return true;
      void auth.clear();
      platform.tenant = null;
    }
    return router.createUrlTree(['/', signInSegment, tenantSelectorSegment, route.params]);
  }
};
