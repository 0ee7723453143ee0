import { inject } from '@angular/core';
import { CanActivateFn, CanMatchFn, Route, Router, Routes } from '@angular/router';
import { RunSeriallyGuard } from '@library/foundation/run-serially-guard';
import { ContentType, ErrorType, PermissionAction } from '@sdk';
import { LoginForm } from './auth/login-form/login-form';
import { Login } from './auth/login/login';
import { pinLockGuard } from './auth/pin-lock-guard';
import { UserAccess } from './auth/user-access/user-access';
import { ContentKinds } from './content/node/content-kinds';
import { ContentTypeName } from './content/node/content-screen';
import { NodeOutlet } from './content/navigation/node-outlet';
import { VeldraTK } from './core/dictionaries/veldra';
import { backNavigationGuard, unsavedChangesGuard } from './core/guards/leave-guards';
import { loginOptionsGuard } from './core/guards/login-options-guard';
import { mainAreaGuards } from './core/guards/main-area-guards';
import { mfaGuard } from './core/guards/mfa-guard';
import { projectsGuard } from './core/guards/projects-guard';
import { signedOutGuard } from './core/guards/signed-out-guard';
import { tenantGuard } from './core/guards/tenant-guard';
import {
  completeRegistrationSegment,
  createUserSegment,
  errorSegment,
  externalLinkSegment,
  formDataSegment,
  identityAuthorizeSegment,
  identityHoldSegment,
  inviteUserSegment,
  mfaSegment,
  newSegment,
  nodeSegment,
  offlineFormsSegment,
  passwordChangeSegment,
  projectsSegment,
  requestPasswordChangeSegment,
  signInFormSegment,
  signInHistorySegment,
  signInSegment,
  ssoSegment,
  tenantSelectorSegment,
  userProfileSegment,
} from './core/route-segments';
import { userProvisioningCacheGuard } from './core/users/provisioning-lists';
import { developerRoutes } from './developer-routes';
import { late, lateProvidersGuard } from './start/late-providers';
import { offlineGuard } from './shell/guards/offline-guard';
import { structureAheadGuard } from './shell/guards/structure-ahead-guard';
import { externalLinkGuard } from './shell/links/external-link-guard';
import { forSameContent, forSameNode, never, whenBuiltAnew } from './shell/routing/app-route-reuse-strategy';
import { loadContentNode, loadGuards, loadMain, loadPage } from './start/way-home';
import { loadForm } from './start/way-to-form';

/** Each guard starts when the one before it has allowed the route. */
const guardedBy = (...guards: CanActivateFn[]): Route => ({
  canActivate: [RunSeriallyGuard],
  data: { guards },
});

const structureGuard = late(async () => (await loadGuards()).structureGuard);
const homeGuard = late(async () => (await loadGuards()).homeGuard);
const nodeGuard = late(async () => (await loadGuards()).nodeGuard);
const nodeAheadGuard = late(async () => (await loadGuards()).nodeAheadGuard);
const pageAhead = late(async () => (await loadGuards()).pageAhead);

/**
 * Decides where an address leads before the router asks the present screen, which is thus left once, and only for what
 * is there. Whoever comes into the project from elsewhere meets its guards first, which bring the menu.
 */
const ahead =
  (guard: CanMatchFn): CanMatchFn =>
  (...asked) => {
    const [area] = inject(Router).routerState.snapshot.root.children;
    return area?.routeConfig?.path !== '' || guard(...asked);
  };

const signInRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    ...guardedBy(signedOutGuard, tenantGuard, loginOptionsGuard),
    component: Login,
  },
  {
    path: signInFormSegment,
    ...guardedBy(signedOutGuard, tenantGuard),
    component: LoginForm,
  },
  {
    path: tenantSelectorSegment,
    ...guardedBy(signedOutGuard),
    loadComponent: () => import('./auth/tenant-selector/tenant-selector').then((file) => file.TenantSelector),
  },
  {
    path: projectsSegment,
    ...guardedBy(tenantGuard, pinLockGuard, projectsGuard),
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
    ...guardedBy(signedOutGuard, tenantGuard),
    loadComponent: () => import('./auth/sso-callback/sso-callback').then((file) => file.SsoCallback),
  },
  {
    path: identityHoldSegment,
    loadComponent: () =>
      import('./auth/login-identity-hold/login-identity-hold').then((file) => file.LoginIdentityHold),
  },
];

const loadReport = () =>
  import('./dashboards/reports/report-page/open-report').then((file) => file.openReport);

/**
 * What opens each kind of published content. For a new one the compiler asks for an entry here, and in `node-kinds.ts`
 * for a type of node that leads there. It does not ask for its place among the permissions (`PermissionResourceTree`),
 * nor for what only some need: an address of its own (`nodeRoutes`), a tag that marks it (`findMarkedType`), and content
 * that opens in its screen (`findContentTarget`).
 */
export const contentKinds: Required<ContentKinds> = {
  [ContentType.Form]: loadForm,
  [ContentType.Table]: () => import('./dashboards/table-page/open-table').then((file) => file.openTable),
  [ContentType.Detail]: () =>
    import('./dashboards/table-detail/open-table-detail').then((file) => file.openTableDetail),
  Dashboard: () => import('./dashboards/dashboard-page/open-dashboard').then((file) => file.openDashboard),
  [ContentType.Page]: loadPage,
  [ContentType.View]: () => import('./content/views/open-view').then((file) => file.openView),
  [ContentType.Collection]: () =>
    import('./content/collections/open-collection').then((file) => file.openCollection),
  [ContentType.CollectionItem]: () =>
    import('./content/collections/open-collection-item').then((file) => file.openCollectionItem),
  report: loadReport,
  'custom/report': loadReport,
  'custom/custom-reports-risk-matrix': () =>
    import('./dashboards/reports/risk-matrix/open-risk-matrix').then((file) => file.openRiskMatrix),
  'custom/sign-in': () =>
    import('./content/sign-in-register/open-sign-in-history').then((file) => file.openSignInHistory),
  signIn: () => import('./content/sign-in-register/open-sign-in').then((file) => file.openSignIn),
  IFrame: () => import('./content/embedded-page/open-embedded-page').then((file) => file.openEmbeddedPage),
  PdfViewer: () => import('./content/pdf/pdf-screen/open-pdf').then((file) => file.openPdf),
  directory: () => import('./content/directory/open-directory').then((file) => file.openDirectory),
  company: () => import('./users/company-form/open-company').then((file) => file.openCompany),
  user: () => import('./users/user-details/open-user').then((file) => file.openUser),
  userProfile: () => import('./users/user-details/open-user').then((file) => file.openProfile),
};

/** Without a type the navigation, the content around it or the project says what kind of content it is. */
function showingContent(contentType?: ContentTypeName): Route {
  return {
    loadComponent: loadContentNode,
    canDeactivate: [unsavedChangesGuard],
    runGuardsAndResolvers: whenBuiltAnew,
    data: { contentType, keepsScreen: forSameContent },
  };
}

/** The ways to add or invite users, below a table of users. */
function bringingIn(path: string, action: PermissionAction, titleTranslationKey: string): Route {
  const screen = (path: string, loadComponent: Route['loadComponent'], data = {}): Route => ({
    path,
    loadComponent,
    canDeactivate: [unsavedChangesGuard],
    data: { action, titleTranslationKey, ...data },
  });
  const loadUpload = () =>
    import('./users/user-upload-csv/user-upload-csv').then((file) => file.UserUploadCsv);
  return {
    path,
    loadComponent: () => import('./users/user-create/user-create').then((file) => file.UserCreate),
    data: { action, titleTranslationKey },
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'input' },
      screen('input', () => import('./users/user-input/user-input').then((file) => file.UserInput)),
      screen('upload-basic-csv', loadUpload, { uploadType: 'basic' }),
      screen('upload-advanced-csv', loadUpload, { uploadType: 'advanced' }),
    ],
  };
}

/** Published content, below a node of the navigation and by itself. */
const contentRoutes: Routes = [
  { path: 'user-info', ...showingContent('user') },
  { path: userProfileSegment, ...showingContent('userProfile') },
  { path: `${formDataSegment}/:bucket/:id`, ...showingContent(ContentType.Form) },
  { path: '~page/:id', ...showingContent(ContentType.Page) },
  {
    path: ':identifier',
    ...showingContent(),
    children: [
      bringingIn(createUserSegment, PermissionAction.Add, VeldraTK.UserCreateTitle),
      bringingIn(inviteUserSegment, PermissionAction.Invite, VeldraTK.UserInviteTitle),
      { path: newSegment, ...showingContent() },
      {
        path: ':id',
        ...showingContent(),
        children: [{ path: ':identifier', ...showingContent(ContentType.Table) }],
      },
    ],
  },
];

/** The register keeps its screen while sign-ins open in it. */
const signInRegister = (path: string, contentType?: ContentTypeName): Route => ({
  path,
  ...showingContent(),
  data: { contentType },
  children: [{ path: ':id', ...showingContent() }],
});

const nodeRoutes: Routes = [
  {
    path: 'dashboard',
    ...showingContent(),
    // Keeps its screen from table to table.
    data: {},
    children: [{ path: ':identifier', ...showingContent(ContentType.Table) }],
  },
  signInRegister('custom/sign-in'),
  { path: 'custom/:identifier', ...showingContent() },
  { path: 'iframe', ...showingContent() },
  { path: 'pdf-viewer/:id', ...showingContent() },
  ...contentRoutes,
];

const errorPage: Route = {
  loadComponent: () => import('./content/error-message/error-page').then((file) => file.ErrorPage),
};

const mainRoutes: Routes = [
  {
    path: offlineFormsSegment,
    loadComponent: () =>
      import('./shell/offline-forms/offline-forms-list/offline-forms-list').then(
        (file) => file.OfflineFormsList,
      ),
    data: { titleTranslationKey: VeldraTK.OfflineFormsTitle },
  },
  {
    path: `${offlineFormsSegment}/:key`,
    loadComponent: () =>
      import('./shell/offline-forms/offline-form/offline-form').then((file) => file.OfflineForm),
    canDeactivate: [unsavedChangesGuard],
    data: { titleTranslationKey: VeldraTK.OfflineFormsTitle },
  },
  signInRegister(signInHistorySegment, 'custom/sign-in'),
  {
    path: '',
    pathMatch: 'full',
    ...showingContent(),
    canMatch: [ahead(homeGuard)],
    canActivate: [homeGuard],
    resolve: { opening: pageAhead },
  },
  { path: errorSegment, ...errorPage },
  {
    path: `${nodeSegment}/:nodeId`,
    component: NodeOutlet,
    canMatch: [ahead(nodeAheadGuard)],
    canActivate: [nodeGuard],
    data: { keepsScreen: forSameNode },
    children: nodeRoutes,
  },
  ...contentRoutes,
  { path: '**', ...errorPage, data: { type: ErrorType.NotFound } },
];

/**
 * The only importer of screens. Each loads when it is opened, except for the usual sign-in: who comes for the first
 * time would wait for a dozen small files after the main script.
 */
export const routes: Routes = [
  {
    path: identityAuthorizeSegment,
    // A code that somebody else has made must not get at a session.
    ...guardedBy(signedOutGuard),
    loadComponent: () =>
      import('./auth/identity-authorize/identity-authorize').then((file) => file.IdentityAuthorize),
  },
  {
    path: passwordChangeSegment,
    loadComponent: () => import('./auth/password-change/password-change').then((file) => file.PasswordChange),
    data: { keepsScreen: never },
  },
  {
    path: completeRegistrationSegment,
    canActivate: [lateProvidersGuard],
    loadComponent: () =>
      import('./auth/complete-registration/complete-registration').then((file) => file.CompleteRegistration),
    data: { keepsScreen: never },
  },
  {
    path: signInSegment,
    component: UserAccess,
    // A retry asks the guards of the same address once more.
    children: signInRoutes.map((route) => ({ runGuardsAndResolvers: 'always', ...route })),
  },
  { path: `${externalLinkSegment}/:tenant/:projectId`, canMatch: [externalLinkGuard], children: [] },
  ...developerRoutes,
  {
    path: '',
    ...guardedBy(
      structureAheadGuard,
      ...mainAreaGuards,
      // It may start the page anew: nobody enters a PIN twice.
      lateProvidersGuard,
      pinLockGuard,
      offlineGuard,
      structureGuard,
      userProvisioningCacheGuard,
    ),
    canDeactivate: [backNavigationGuard],
    loadComponent: loadMain,
    children: mainRoutes,
  },
];
