import { Location } from '@angular/common';
import { InjectionToken, Injector, Service, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ModalService } from '@library/kit/modal/modal.service';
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
  endsSession,
  ensureKnError,
  isAbortError,
  isDictionary,
  isOAuthWithCode,
  isOAuthWithPassword,
  isOAuthWithVirtualMfa,
  isStringNotEmpty,
} from '@sdk';
import { Subject } from 'rxjs';
import { Config } from '../config/app-config';
import { StoredContext } from '../context/stored-context';
import { DialogsService } from '../dialogs-service';
import { ShellTK } from '../dictionaries/shell';
import { EditedDataService } from '../edited-data/edited-data-service';
import { Epoch } from '../epoch';
import { ErrorService } from '../errors/error-service';
import { JustNow } from '../just-now';
import { normalizePermissions } from '../permissions/normalize-permissions';
import { GrantedInfo, PermissionOptions } from '../permissions/permission-checker';
import { Permissions } from '../permissions/permissions';
import { getProjectPath, getProjectsPath } from '../permissions/resource-paths';
import { UserPermissionInfo } from '../permissions/user-permission-info';
import { Restart } from '../restart/restart';
import { endSignIn } from './oidc-state';
import { ProjectService } from './project-service';
import { SavedUsersService } from './saved-users-service';
import { Session } from './session';
import { MfaStatus, isMfaStatus } from './sign-in-steps';
import { getOpeningUrl } from './sign-in-urls';
import { SsoService } from './sso-service';
import { Denial, UserAccessManager } from './user-access-manager';

export type Credentials = OAuthWithPassword | OAuthWithCode | OAuthWithVirtualMfa;

export interface LogoutOptions extends Denial {
  /** Asks also when nothing would get lost. */
  askConfirmation?: boolean;
}

/** The signed-in user: who it is, what it may do, and how it comes and goes. */
@Service()
export class AuthService {
  /** Emits once for each sign-out, before anything is forgotten. */
  readonly logouts = new Subject<void>();

  private readonly client = inject(Client);
  private readonly me = inject(MeClient);
  private readonly permissions = inject(Permissions);
  private readonly config = inject(Config).korvane;
  private readonly context = inject(StoredContext);
  private readonly epoch = inject(Epoch);
  private readonly session = inject(Session);
  private readonly injector = inject(Injector);
  private readonly location = inject(Location);
  private readonly access = inject(UserAccessManager);
  private readonly sso = inject(SsoService);
  private readonly projects = inject(ProjectService);
  private readonly savedUsers = inject(SavedUsersService);
  private readonly editedData = inject(EditedDataService);
  private readonly errors = inject(ErrorService);
  private readonly dialogs = inject(DialogsService);
  private readonly modals = inject(ModalService);
  private readonly restart = inject(Restart);
  private readonly text = injectText();

  private readonly readableProjects = computed(() => this.filterProjects());
  private readonly refreshed = new JustNow();
  private pendingLogout?: Promise<boolean>;
  /** Rather than lose what is not saved. */
  private hasStayed = false;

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
  async login(credentials: Credentials, rememberMe?: boolean): Promise<void> {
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
      if (!(await this.refreshUser())) {
        throw new DOMException('Another sign-in or a sign-out came first', DOMExceptionAbortErrorName);
      }
      endSignIn();
      if (!isEnd) await this.savedUsers.rememberUser(this.userInfo, rememberMe, providerId);
      this.demandNextStep();
    } catch (failure) {
      throw isAbortError(failure) ? failure : this.toSignInError(failure);
    }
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

  /** Asks first when something would get lost. Whoever asks for a sign-out while one is pending joins it. */
  logout(options: LogoutOptions = {}): Promise<boolean> {
    this.pendingLogout ??= this.signOut(options).finally(() => (this.pendingLogout = undefined));
    return this.pendingLogout;
  }

  /** For failures of the session's own requests. False when the platform only could not answer. */
  async endIfRefused(failure: unknown): Promise<boolean> {
    if (!endsSession(failure)) return false;
    const { message: error, type } = ensureKnError(failure);
    await (type === ErrorType.Unauthorized ? this.logoutUnknown() : this.end({ error }));
    return true;
  }

  /** For what is asked of the present project. Whoever may not open it any more finds the others by a new sign-in. */
  async endIfProjectRefused(failure: unknown): Promise<boolean> {
    const isForbidden = endsSession(failure) && ensureKnError(failure).type === ErrorType.Forbidden;
    if (!isForbidden) return this.endIfRefused(failure);
    const { userInfo } = this;
    // The platform speaks of its own paths.
    const isOut = await this.end({ error: this.errors.forbiddenRequestErrorMessage });
    if (isOut) this.savedUsers.updateProject(userInfo, undefined);
    return true;
  }

  /** For a user whom the platform knows no more: tells so, and the next sign-in leads back. */
  logoutUnknown(): Promise<boolean> {
    const grantedRedirectURL = getOpeningUrl(this.injector.get(Router));
    return this.end({ grantedRedirectURL, message: this.text(ShellTK.SessionEnded) });
  }

  /** Nobody has asked for it: whoever stays to finish first is left in peace until then. */
  private async end(denial: Denial): Promise<boolean> {
    // What another tab has ended is followed in time.
    if (this.editedData.edited ? this.hasStayed : !this.ownsSession) return false;
    const isOut = await this.logout(denial);
    if (!isOut) this.hasStayed = true;
    return isOut;
  }

  /** What another tab has ended or begun is not ours to end. */
  followOtherTab(): Promise<void> {
    return this.restart.forEndedSession(() => {
      if (this.userInfo) {
        this.access.grantedRedirectURL = getOpeningUrl(this.injector.get(Router));
        this.location.replaceState('/');
      }
      if (!this.session.user.shared) this.access.leaveWord(this.text(ShellTK.SessionEnded));
    });
  }

  /** Nobody is signed in as soon as the call returns; its promise waits for the identity provider's part. */
  async clear(): Promise<void> {
    // The session forgets which provider it was.
    const provider = this.sso.logout();
    await Promise.all([this.session.end(), provider]);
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

  private async signOut({ askConfirmation, ...denial }: LogoutOptions): Promise<boolean> {
    let { edited } = this.editedData;
    // Without a token no save succeeds, and the one that was refused waits for us.
    if (edited && this.isAuthenticated) {
      edited = await this.editedData.holdsChanges();
      // The screen that has saved leads elsewhere, which would dismiss the question.
      askConfirmation = edited;
    }
    if ((edited || askConfirmation) && !(await this.confirmLogout(edited, denial.message ?? denial.error)))
      return false;
    this.hasStayed = false;
    this.logouts.next();
    if (this.ownsSession) {
      // While it is known whose it is.
      this.access.grantedRedirectURL = denial.grantedRedirectURL;
      void this.clear();
      await this.access.deny(denial);
    } else {
      await this.followOtherTab();
    }
    return true;
  }

  private confirmLogout(edited: boolean, reason?: string): Promise<boolean | undefined> {
    const message = this.text(edited ? ShellTK.UnsavedChangesModalMessage : ShellTK.LogOutModalMessage);
    const question = {
      message: [reason, message].filter(Boolean).join('\n\n'),
      cancelLabel: this.text(SharedTermsTK.ActionCancel),
      confirmLabel: this.text(ShellTK.LogOutModalActionConfirm),
    };
    // Whoever stands before the lock may sign out there.
    const options = { lock: this.modals.isLocked() };
    if (edited) return this.dialogs.confirmLoss(question, options);
    return this.modals.openConfirm({ title: this.text(ShellTK.LogOutModalTitle), ...question }, options);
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

/** The service under the name by which all others ask for it, so that a test can put another in its place. */
export type Authentication = AuthService;
export const Authentication = new InjectionToken<AuthService>('Authentication', {
  factory: () => inject(AuthService),
});
