import { InjectionToken, Service, computed, inject } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import {
  Client,
  DOMExceptionAbortErrorName,
  ErrorType,
  KnError,
  KnRequestError,
  MeClient,
  OAuthWithCode,
  OAuthWithPassword,
  OAuthWithVirtualMfa,
  PermissionAction,
  ProjectInfo,
  UserInfo,
  UserPermission,
  ensureKnError,
  isAbortError,
  isDictionary,
  isOAuthWithCode,
  isOAuthWithPassword,
  isOAuthWithVirtualMfa,
  isStringNotEmpty,
} from '@sdk';
import { Config } from '../config/app-config';
import { StoredContext } from '../context/stored-context';
import { EditedDataService } from '../edited-data/edited-data-service';
import { Epoch } from '../epoch';
import { ErrorService } from '../errors/error-service';
import { JustNow } from '../just-now';
import { normalizePermissions } from '../permissions/normalize-permissions';
import { GrantedInfo, PermissionOptions } from '../permissions/permission-checker';
import { Permissions } from '../permissions/permissions';
import { getProjectPath, getProjectsPath } from '../permissions/resource-paths';
import { UserPermissionInfo } from '../permissions/user-permission-info';
import { ProjectService } from './project-service';
import { SavedUsersService } from './saved-users-service';
import { Session } from './session';
import { LogoutOptions, SessionEnd } from './session-end';
import { MfaStatus, isMfaStatus } from './sign-in-steps';
import { SsoService } from './sso-service';
import { UserAccessManager } from './user-access-manager';

export type Credentials = OAuthWithPassword | OAuthWithCode | OAuthWithVirtualMfa;

/** The signed-in user: who it is, what it may do, and how it comes; `SessionEnd` knows how it goes. */
@Service()
export class AuthService {
  private readonly client = inject(Client);
  private readonly me = inject(MeClient);
  private readonly permissions = inject(Permissions);
  private readonly config = inject(Config).korvane;
  private readonly context = inject(StoredContext);
  private readonly editedData = inject(EditedDataService);
  private readonly epoch = inject(Epoch);
  private readonly session = inject(Session);
  private readonly access = inject(UserAccessManager);
  private readonly sso = inject(SsoService);
  private readonly projects = inject(ProjectService);
  private readonly savedUsers = inject(SavedUsersService);
  private readonly errors = inject(ErrorService);
  private readonly text = injectText();

  private readonly sessionEnd = inject(SessionEnd);
  /** Emits once for each sign-out, before anything is forgotten. */
  readonly logouts = this.sessionEnd.logouts;

  private readonly readableProjects = computed(() => this.filterProjects());
  private readonly refreshed = new JustNow();

  get isAuthenticated(): boolean {
    return !!this.client.token;
  }

  /** False once another tab has signed out, or in as somebody else: the tabs of a browser share one session. */
  get ownsSession(): boolean {
    return this.session.isCurrent;
  }

  /** The platform has only just told who the user is and what it may do. */
  get isUpToDate(): boolean {
    return this.refreshed.isTrue;
  }

  get userInfo(): UserInfo | null {
    return this.session.user.value;
  }
  set userInfo(user: UserInfo | null | undefined) {
    // The code can be the secret of the user's authenticator, which nobody needs to find in the storage.
    this.session.user.value = user && { ...user, virtualMfaCode: undefined };
  }

  get userPermissions(): UserPermission[] {
    return this.session.permissions.value ?? [];
  }
  set userPermissions(permissions: UserPermission[] | null | undefined) {
    this.session.permissions.value = permissions;
  }

  get userPermissionsInfo(): readonly UserPermissionInfo[] {
    return this.permissions.all;
  }

  /** Those of the fetched projects that the user may open. */
  get allowedProjects(): ProjectInfo[] {
    return this.isAuthenticated ? this.readableProjects() : [];
  }
  set allowedProjects(projects: ProjectInfo[] | null | undefined) {
    this.session.projects.value = projects ?? [];
  }

  get canAccessPreview(): boolean {
    return this.userInfo?.roles?.includes('Previewer') ?? false;
  }

  getClaimValues(type: string): string[] {
    const claims = this.userInfo?.claims ?? [];
    return claims.filter((claim) => claim.type === type).map(({ value }) => value);
  }

  isMfaSetupRequired(): boolean {
    const user = this.userInfo;
    if (!user || !this.config.tenantSettings?.isMfaEnforced) return false;
    return !user.isMfaOptional && !user.isMfaEnabled;
  }

  /** What `login` fails with, for whoever meets such a user later. */
  createMfaSetupError(): KnRequestError {
    return this.createMfaError(MfaStatus.MfaSetupRequired);
  }

  /**
   * Fails also when the user is signed in but has to change the password or to set up one-time codes first:
   * `continueSignIn` of the access manager leads on from there.
   */
  login(credentials: Credentials, rememberMe?: boolean): Promise<void> {
    // A code serves once: a page that starts itself anew meanwhile would stand there without one.
    return this.editedData.follow(this.signIn(credentials, rememberMe));
  }

  /** Reads the user and the permissions anew; false when the session has ended meanwhile. */
  async refreshUser(): Promise<boolean> {
    const isCurrent = this.epoch.begin();
    const [user, permissions] = await Promise.all([this.me.get(), this.me.getPermissions()]);
    if (!isCurrent()) return false;
    if (user.id !== this.userInfo?.id) this.allowedProjects = [];
    this.userInfo = user;
    this.userPermissions = normalizePermissions(permissions);
    this.refreshed.begin();
    return true;
  }

  /** The list that the user may choose from. */
  async fetchProjects(): Promise<void> {
    if (!this.userInfo) await this.refreshUser();
    if (!this.permissions.may(PermissionAction.List, getProjectsPath())) return;
    const { isCurrent, answer } = this.projects.offered.ask();
    const offered = await answer;
    if (isCurrent()) this.allowedProjects = offered;
  }

  /** Asks first when something would get lost. */
  logout(options?: LogoutOptions): Promise<boolean> {
    return this.sessionEnd.logout(options);
  }

  /** For whom a link stands: whoever is signed in leaves in good order. What another tab has begun is not ours to end. */
  async makeWay(deniedRedirectURL: LogoutOptions['deniedRedirectURL']): Promise<void> {
    if (this.isAuthenticated && this.ownsSession) await this.logout({ deniedRedirectURL });
  }

  /** Nobody is signed in as soon as the call returns; its promise waits for the identity provider's part. */
  clear(): Promise<void> {
    return this.sessionEnd.clear();
  }

  getGrantedInfo(
    path: readonly string[],
    action: PermissionAction,
    target?: object,
    context?: Record<string, unknown>,
    field?: string,
  ): GrantedInfo {
    return this.checkPermissions(path, action, { target, context, field });
  }

  getGrantedInfoWithoutCondition(
    path: readonly string[],
    action: PermissionAction,
    field?: string,
  ): GrantedInfo {
    return this.checkPermissions(path, action, { skipCondition: true, field });
  }

  checkPermissions(
    path: readonly string[],
    action: PermissionAction,
    options: PermissionOptions,
  ): GrantedInfo {
    return this.permissions.check(path, action, options);
  }

  private async signIn(credentials: Credentials, rememberMe?: boolean): Promise<void> {
    try {
      // A one-time code may end a sign-in that has begun: of the same user, who came in the same way.
      const isEnd = isOAuthWithVirtualMfa(credentials) && !!this.userInfo;
      const providerId = await this.authenticate(credentials);
      this.access.moveOn();
      if (!isEnd) {
        this.session.forgetUser();
        // Whatever comes next, a sign-out has to end the provider's part, too.
        this.sso.authenticatedProviderId = providerId;
      }
      this.projects.offered.askAhead();
      const latest = isOAuthWithPassword(credentials) && this.savedUsers.userProject(credentials);
      if (latest) this.projects.expect(latest);
      const isCurrent = await this.refreshUser().catch((failure) => {
        // Who it is can still be asked then, but no longer what was ticked.
        if (isOAuthWithPassword(credentials)) void this.savedUsers.rememberUser(credentials, rememberMe);
        throw failure;
      });
      if (!isCurrent) {
        throw new DOMException('Another sign-in or a sign-out came first', DOMExceptionAbortErrorName);
      }
      if (!isEnd) await this.savedUsers.rememberUser(this.userInfo, rememberMe, providerId);
      this.demandNextStep();
    } catch (failure) {
      throw isAbortError(failure) ? failure : this.toSignInError(failure);
    }
  }

  /** Answers the identity provider through which the user came, if any. */
  private async authenticate(credentials: Credentials): Promise<string | undefined> {
    if (isOAuthWithPassword(credentials)) {
      const { mfa_challenge } = await this.client.authenticateWithPassword(credentials);
      if (mfa_challenge) {
        // Whoever was signed in before has no part in what follows.
        const { limitedToken } = this.client;
        void this.session.end();
        this.client.limitedToken = limitedToken;
        throw this.createMfaError(MfaStatus.MfaVerifyRequired);
      }
    } else if (isOAuthWithCode(credentials)) {
      await this.client.authenticateWithCode(credentials);
      return credentials.provider_id;
    } else if (isOAuthWithVirtualMfa(credentials)) {
      await this.client.authenticateWithVirtualMfa(credentials);
    } else {
      throw new Error('Insufficient login information');
    }
    return undefined;
  }

  private demandNextStep(): void {
    if (this.userInfo?.changePasswordOnNextLogin) {
      const data = { passwordChangeRequired: true };
      throw new KnRequestError('Password Change Required', ErrorType.Unauthorized, data, 401);
    }
    if (this.isMfaSetupRequired()) throw this.createMfaSetupError();
  }

  private createMfaError(mfaStatus: MfaStatus): KnRequestError {
    return new KnRequestError(
      this.text(CommonTK.MfaRequiredLabel),
      ErrorType.Unauthorized,
      { mfaStatus },
      401,
    );
  }

  /** The platform describes a refused sign-in in the body of its answer. */
  private toSignInError(failure: unknown): KnError {
    const error = ensureKnError(failure);
    const { data } = error;
    const delay = this.errors.explainDelay(failure);
    if (delay) error.message = delay;
    if (delay || !isDictionary(data)) return error;
    if (data['passwordChangeRequired'] === true || isMfaStatus(data['mfaStatus'])) return error;
    const texts = [data['error_description'], data['statusText']];
    error.message = texts.find(isStringNotEmpty) ?? this.text(SharedTermsTK.ErrorUnknown);
    return error;
  }

  private filterProjects(): ProjectInfo[] {
    const ids = this.getClaimValues('ProjectId');
    const projects = this.session.projects.value ?? [];
    return projects.filter(
      ({ id }) =>
        this.context.isOpenHere(id) &&
        (!ids.length || ids.includes(String(id))) &&
        this.permissions.may(PermissionAction.Read, getProjectPath(id)),
    );
  }
}

/** The service under the name by which others ask for it: where nobody signs in, another can take its place. */
export type Authentication = AuthService;
export const Authentication = new InjectionToken<AuthService>('Authentication', {
  factory: () => inject(AuthService),
});
