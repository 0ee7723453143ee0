import { CanActivateFn, Route, Routes } from '@angular/router';
import { RunSeriallyGuard } from '@library/foundation/run-serially-guard';
import { loginOptionsGuard } from './core/guards/login-options-guard';
import { mfaGuard } from './core/guards/mfa-guard';
import { ProjectsGuard } from './core/guards/projects-guard';
import { signedOutGuard } from './core/guards/signed-out-guard';
import { tenantGuard } from './core/guards/tenant-guard';
import {
  identityAuthorizeSegment,
  identityHoldSegment,
  mfaSegment,
  projectsSegment,
  requestPasswordChangeSegment,
  signInFormSegment,
  signInSegment,
  ssoSegment,
  tenantSelectorSegment,
} from './core/route-segments';
import { developerRoutes } from './developer-routes';

/** Each guard starts when the one before it has allowed the route. */
const guardedBy = (...guards: CanActivateFn[]): Route => ({
  canActivate: [RunSeriallyGuard],
  data: { guards },
});

const signInRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    ...guardedBy(signedOutGuard, tenantGuard, loginOptionsGuard),
    loadComponent: () => import('./auth/login/login').then((file) => file.Login),
  },
  {
    path: signInFormSegment,
    ...guardedBy(signedOutGuard, tenantGuard),
    loadComponent: () => import('./auth/login-form/login-form').then((file) => file.LoginForm),
  },
  {
    path: tenantSelectorSegment,
    ...guardedBy(signedOutGuard),
    loadComponent: () => import('./auth/tenant-selector/tenant-selector').then((file) => file.TenantSelector),
  },
  {
    path: projectsSegment,
    canActivate: [tenantGuard, ProjectsGuard],
    loadComponent: () => import('./auth/select-project/select-project').then((file) => file.SelectProject),
  },
  {
    path: requestPasswordChangeSegment,
    ...guardedBy(signedOutGuard, tenantGuard),
    loadComponent: () =>
      import('./auth/request-password-change/request-password-change').then(
        (file) => file.RequestPasswordChange,
      ),
  },
  {
    path: mfaSegment,
    canActivate: [mfaGuard],
    loadComponent: () => import('./auth/mfa/mfa').then((file) => file.Mfa),
  },
  {
    path: ssoSegment,
    canActivate: [tenantGuard],
    loadComponent: () => import('./auth/sso-callback/sso-callback').then((file) => file.SsoCallback),
  },
  {
    path: identityHoldSegment,
    loadComponent: () =>
      import('./auth/login-identity-hold/login-identity-hold').then((file) => file.LoginIdentityHold),
  },
];

/** The only importer of screens; each loads when it is opened. */
export const routes: Routes = [
  {
    path: identityAuthorizeSegment,
    loadComponent: () =>
      import('./auth/identity-authorize/identity-authorize').then((file) => file.IdentityAuthorize),
  },
  {
    path: signInSegment,
    loadComponent: () => import('./auth/user-access/user-access').then((file) => file.UserAccess),
    // A retry asks the guards of the same address once more.
    children: signInRoutes.map((route) => ({ runGuardsAndResolvers: 'always', ...route })),
  },
  ...developerRoutes,
];
