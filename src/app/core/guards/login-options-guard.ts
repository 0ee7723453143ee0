import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { Config } from '../config/app-config';
import { signInFormSegment, signInSegment } from '../route-segments';
import { SavedUsersService } from '../session/saved-users-service';

/** Whether there is more to choose from than a username and a password. */
export function hasLoginOptions(): boolean {
  const savedUsers = inject(SavedUsersService);
  const settings = inject(Config).korvane.tenantSettings;
  return (savedUsers.enabled && savedUsers.users.length > 0) || !!settings?.authProviders?.length;
}

export const loginOptionsGuard: CanActivateFn = ({ params }) => {
  // The screen itself has to follow a link to another tenant, and to show why there are no settings.
  const isUndecided = !!params['tenant'] || !inject(Config).korvane.tenantSettings;
  if (isUndecided || hasLoginOptions()) return true;
  return inject(Router).createUrlTree(['/', signInSegment, signInFormSegment, params]);
};
