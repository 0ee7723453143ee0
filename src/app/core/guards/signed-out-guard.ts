import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { Authentication } from '../session/auth-service';
import { UserAccessManager } from '../session/user-access-manager';

/** Who has to change the password may still sign in as somebody else. */
export const signedOutGuard: CanActivateFn = () => {
  const { isAuthenticated, userInfo } = inject(Authentication);
  if (!isAuthenticated || userInfo?.changePasswordOnNextLogin) return true;
  // The sign-in may have happened in another tab, while this one waited with a link.
  const access = inject(UserAccessManager);
  const wanted = access.grantedRedirectURL;
  access.grantedRedirectURL = null;
  return inject(Router).parseUrl(wanted ?? '/');
};
