import { InjectionToken, inject } from '@angular/core';
import { CanActivateFn, NavigationCancel, NavigationEnd, NavigationError, Router } from '@angular/router';
import type { UserProvisioningCache } from '@library/user-provisioning/user-provisioning-cache';
import { first } from 'rxjs';

/** Nobody who signs in asks for the roles and claims of the tenant: they load later. */
export const ProvisioningLists = new InjectionToken<Pick<UserProvisioningCache, 'clear' | 'init'>>(
  'ProvisioningLists',
);

const ends = [NavigationEnd, NavigationCancel, NavigationError];

/**
 * Loads the lists behind the first screen, for the tables and forms of users that may follow; only those wait for
 * them. Whoever comes here has signed in anew, maybe as somebody else.
 */
export const userProvisioningCacheGuard: CanActivateFn = () => {
  const lists = inject(ProvisioningLists);
  lists.clear();
  inject(Router)
    .events.pipe(first((event) => ends.some((end) => event instanceof end)))
    .subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      lists
        .init()
        .catch((error) => console.warn('ProvisioningLists: the roles and claims did not load', error));
    });
  return true;
};
