/*
 * Checks in turn for a session, a password that need not be changed, finished one-time codes and a
 * project. At the first lack it passes on the wanted address, hands over to UserAccessManager and
 * cancels the navigation. Whoever passes has the session refreshed.
 */
import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { StoredContext } from '../context/stored-context';
import { ShellTK } from '../dictionaries/shell';
import { projectsSegment, signInSegment } from '../route-segments';
import { Authentication } from '../session/auth-service';
import { SessionRefresh } from '../session/session-refresh';
import { UserAccessManager } from '../session/user-access-manager';
import { waitUnlessKnown } from '../wait-at-most';

/** Lets in who has finished signing in and has chosen a project. */
export const mainAreaGuard: CanActivateFn = async (_route, { url }) => {
  // All is injected before the first await, since inject throws once the injection context has
  // ended.
  const auth = inject(Authentication);
  const access = inject(UserAccessManager);
  const context = inject(StoredContext);
  const refresh = inject(SessionRefresh);
  const text = injectText();

  const mustChangePassword = auth.isAuthenticated && auth.userInfo?.changePasswordOnNextLogin;
  if (!auth.isAuthenticated || mustChangePassword) {
    // Whoever is at work learns why.
    const reason = mustChangePassword && { message: text(ShellTK.AuthenticationPasswordChangeRequiredLabel) };
    await access.deny({ grantedRedirectURL: url, ...reason });
    return false;
  }
  if (auth.isMfaSetupRequired()) {
    access.grantedRedirectURL = url;
    await access.continueSignIn(auth.createMfaSetupError());
    return false;
  }
  if (!context.project) {
    await access.deny({ grantedRedirectURL: url, deniedRedirectURL: ['/', signInSegment, projectsSegment] });
    return false;
  }
  // The refresh starts in either case. An empty list of permissions counts as not known, just like
  // a missing user.
  await waitUnlessKnown(!!auth.userInfo && auth.userPermissions.length > 0, refresh.run());
  return true;
};
