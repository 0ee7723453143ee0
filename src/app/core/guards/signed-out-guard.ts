import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { Authentication } from '../session/auth-service';

/** Who has to change the password may still sign in as somebody else. */
export const signedOutGuard: CanActivateFn = () => {
  const { isAuthenticated, userInfo } = inject(Authentication);
  if (!isAuthenticated || userInfo?.changePasswordOnNextLogin) return true;
  return inject(Router).createUrlTree(['/']);
};
