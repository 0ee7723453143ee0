/*
 * Takes a signed-out user of the native application to the hold screen, and lets others pass
 * untouched.
 */
import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { DeviceService } from '@library/foundation/device/device-service';
import { Environment } from '../environment';
import { identityHoldSegment, signInSegment } from '../route-segments';
import { Authentication } from '../session/auth-service';
import { UserAccessManager } from '../session/user-access-manager';

/** The native application goes to the build's identity provider without a question; browsers did so before the start. */
export const nativeAutoSignInGuard: CanActivateFn = (_route, { url }) => {
  const isNeeded =
    !!inject(Environment).authProvider &&
    inject(DeviceService).isNative() &&
    !inject(Authentication).isAuthenticated;
  if (!isNeeded) return true;
  // Kept before the redirect, whose own address says nothing of where the user wanted to go.
  inject(UserAccessManager).grantedRedirectURL = url;
  const hold = inject(Router).createUrlTree(['/', signInSegment, identityHoldSegment]);
  // A bare UrlTree cannot carry state, so a RedirectCommand wraps it.
  return new RedirectCommand(hold, { state: { nativeFirstLoad: true } });
};
