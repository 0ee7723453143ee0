import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { SessionStorageWrapper } from '@library/foundation/device/storage-wrapper';
import { KnError, KnRequestError, isDictionary } from '@sdk';
import { BehaviorSubject } from 'rxjs';
import { StoredContext } from '../context/stored-context';
import { Environment } from '../environment';
import {
  identityHoldSegment,
  mfaSegment,
  passwordChangeSegment,
  projectsSegment,
  signInSegment,
} from '../route-segments';
import { Session } from './session';
import {
  MfaRouteState,
  PasswordChangeRouteState,
  SignInInfo,
  SignInParams,
  isMfaStatus,
} from './sign-in-steps';
import { findLinkedProject, isWorthReturningTo } from './sign-in-urls';

export interface Denial {
  /** Where the user wanted to go; a sign-in leads back there. */
  grantedRedirectURL?: string;
  /** Another place than the start of the sign-in area: an address, or the commands of a route. */
  deniedRedirectURL?: string | unknown[];
  error?: string;
  message?: string;
}

/** What the sign-in screen that failed knows, for the screen that goes on. */
export interface UnfinishedSignIn {
  password?: string;
  rememberMe?: boolean;
  params?: SignInParams;
}

export const rememberedUrlKey = 'KNGrantedRedirectURL';
/** The company, the user and the project that had the address open, as far as anybody was signed in. */
export const rememberedForKey = 'KNGrantedRedirectUser';
const lastWordKey = 'KNLastWord';

/** Leads into the sign-in area and out of it; nobody else does. */
@Service()
export class UserAccessManager {
  /** What the sign-in area shows; both hand their latest value to a new subscriber. */
  readonly errorEvent = new BehaviorSubject<KnError | null>(null);
  readonly deniedEvent = new BehaviorSubject<Denial>({});

  private readonly router = inject(Router);
  private readonly session = inject(Session);
  private readonly context = inject(StoredContext);
  private readonly window = inject(SessionStorageWrapper);
  private readonly signInCommands = inject(Environment).authProvider
    ? ['/', signInSegment, identityHoldSegment]
    : ['/', signInSegment];

  showError(error: KnError | null): void {
    this.errorEvent.next(error);
  }

  async deny(denial: Denial = {}): Promise<void> {
    this.grantedRedirectURL = denial.grantedRedirectURL;
    await this.navigate(denial.deniedRedirectURL ?? this.signInCommands);
    if (denial.error) this.showError(new KnRequestError(denial.error));
    const lastWord = this.window.getItem(lastWordKey) ?? undefined;
    this.window.removeItem(lastWordKey);
    this.deniedEvent.next({ message: lastWord, ...denial });
  }

  /** For a page that starts anew before the sign-in area can say it. */
  leaveWord(message: string): void {
    this.window.setItem(lastWordKey, message);
  }

  /** Another way to sign in may still lead to where the user wanted to go. */
  async fail(message: string): Promise<void> {
    await this.navigate(this.signInCommands);
    this.showError(new KnRequestError(message));
  }

  /** Has the guards of the present screen ask again for what they could not fetch; true when the user stays there. */
  retry(): Promise<boolean> {
    this.showError(null);
    return this.router.navigateByUrl(this.router.url, { onSameUrlNavigation: 'reload' });
  }

  /** What kept the user out is past, or is no matter here. */
  moveOn(): void {
    this.deniedEvent.next({});
  }

  grant(): void {
    this.moveOn();
    void this.navigate(this.grantedRedirectURL ?? '/');
    this.grantedRedirectURL = null;
  }

  /** Opens the step that a failed sign-in asks for; false when it asks for none. */
  async continueSignIn(failure: unknown, known: UnfinishedSignIn = {}): Promise<boolean> {
    const { password, rememberMe, params } = known;
    if (this.isHalfIn) {
      const project = params?.projectId ? { projectId: params.projectId } : {};
      await this.router.navigate(['/', signInSegment, projectsSegment, project]);
      return true;
    }
    const data = (failure as KnError | undefined)?.data;
    if (!isDictionary(data)) return false;
    const info: SignInInfo = { password };
    if (data['passwordChangeRequired'] === true) {
      const state: PasswordChangeRouteState = { params };
      await this.router.navigate(['/', passwordChangeSegment], { state, info });
      return true;
    }
    const { mfaStatus } = data;
    if (!isMfaStatus(mfaStatus)) return false;
    this.moveOn();
    const state: MfaRouteState = { mfaStatus, rememberMe, params };
    await this.router.navigate(['/', signInSegment, mfaSegment], { state, info });
    return true;
  }

  /** The platform has let the user in, and could not tell who it is: the choice of the project asks again. */
  private get isHalfIn(): boolean {
    const { isCurrent, tokens, user } = this.session;
    return isCurrent && !user.value && !!tokens.token;
  }

  /** Kept with the window, which leaves for an identity provider and comes back. */
  get grantedRedirectURL(): string | null {
    return this.isForPresentUser ? this.window.getItem(rememberedUrlKey) : null;
  }
  set grantedRedirectURL(url: string | null | undefined) {
    if (!url) {
      this.window.removeItem(rememberedUrlKey);
      this.window.removeItem(rememberedForKey);
      return;
    }
    const tree = this.router.parseUrl(url);
    // One that is remembered already stays with whom has left it, who has been signed out since.
    if (!isWorthReturningTo(tree) || url === this.window.getItem(rememberedUrlKey)) return;
    const { tenant, user } = this.session;
    const { project } = this.context;
    this.window.setItem(rememberedUrlKey, url);
    // A link is meant for whoever follows it, and names its company.
    const owner = findLinkedProject(tree) ? [] : [tenant, user.value?.id, project?.id];
    this.window.setItem(rememberedForKey, JSON.stringify(owner));
  }

  /** Nobody finds what somebody else has looked for, nor in one project what stands in another. */
  private get isForPresentUser(): boolean {
    const owner = JSON.parse(this.window.getItem(rememberedForKey) ?? '[]') as (string | null)[];
    const [tenant, userId, projectId] = owner;
    const { session, context } = this;
    // Until a project is chosen, it may be the same.
    const isOfProject = !projectId || !context.project || projectId === context.project.id;
    return (
      isOfProject && (!tenant || tenant === session.tenant) && (!userId || userId === session.user.value?.id)
    );
  }

  /** That of the link which the user wants to follow, if any. */
  get wantedProject(): string | undefined {
    return findLinkedProject(this.router.parseUrl(this.grantedRedirectURL ?? ''));
  }

  private navigate(target: string | unknown[]): Promise<boolean> {
    // The place of an address that lets nobody in is taken: the way back would meet it again.
    const replaceUrl = this.router.currentNavigation()?.extras.replaceUrl;
    return Array.isArray(target)
      ? this.router.navigate(target, { replaceUrl })
      : this.router.navigateByUrl(target, { replaceUrl });
  }
}
