import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { StoredContext } from '../context/stored-context';
import { projectsSegment, signInSegment } from '../route-segments';
import { Authentication } from '../session/auth-service';
import { SessionRefresh } from '../session/session-refresh';
import { UserAccessManager } from '../session/user-access-manager';
import { waitUnlessKnown } from '../wait-at-most';

/** Lets in who has finished signing in and has chosen a project. */
export const mainAreaGuard: CanActivateFn = async (_route, { url }) => {
  const auth = inject(Authentication);
  const access = inject(UserAccessManager);
  const context = inject(StoredContext);
  const refresh = inject(SessionRefresh);

  if (!auth.isAuthenticated || auth.userInfo?.changePasswordOnNextLogin) {
    await access.deny({ grantedRedirectURL: url });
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
  await waitUnlessKnown(!!auth.userInfo && auth.userPermissions.length > 0, refresh.run());
  return true;
};
