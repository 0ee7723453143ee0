/*
 * Sends whoever lacks a token or the fitting route state to the sign-in.
 */
import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { TokenStorage } from '@sdk';
import { signInSegment } from '../route-segments';
import { isMfaRouteState } from '../session/sign-in-steps';

/** Only a sign-in that has begun leads to the one-time codes. */
export const mfaGuard: CanActivateFn = () => {
  const tokens = inject(TokenStorage);
  const router = inject(Router);
  const isSigningIn = !!(tokens.limitedToken || tokens.token);
  // The state belongs to the navigation, so an address typed by hand brings none and is refused.
  const state = router.currentNavigation()?.extras.state;
  return (isSigningIn && isMfaRouteState(state)) || router.createUrlTree(['/', signInSegment]);
};
