/*
 * Decides what becomes of a navigation that a link has begun. The checks run in a fixed order: the
 * PIN lock for a signed-in user, what the build admits, sign-in, company, then project. Each
 * passes control on, ends with false because another navigation or a restart takes over, or
 * throws. Only when the link's project is already open does the router get an address inside it.
 * Whatever is thrown ends in one place, where unsaved data decides between the start page and
 * staying.
 */
import { Injector, Service, inject, runInInjectionContext } from '@angular/core';
import { GuardResult, Navigation, Params, Router, UrlSegment } from '@angular/router';
import { pinLockGuard } from '@app/auth/pin-lock-guard';
import { signInRoutes } from '@app/auth/sign-in-routes';
import { toTenantName } from '@app/core/config/tenant-name';
import { StoredContext } from '@app/core/context/stored-context';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { PageHistory } from '@app/core/page-history';
import { Restart } from '@app/core/restart/restart';
import { signInSegment } from '@app/core/route-segments';
import { Authentication } from '@app/core/session/auth-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { injectMessage } from '@library/foundation/dictionaries/inject-text';
import { KnError } from '@sdk';
import { ExternalLinkService } from './external-link-service';
import { toProjectAddress } from './link-address';

/** Brings the user to where a link leads, through sign-in, company and project. */
@Service()
export class ExternalLinkOpener {
  private readonly access = inject(UserAccessManager);
  private readonly auth = inject(Authentication);
  private readonly context = inject(StoredContext);
  private readonly editedData = inject(EditedDataService);
  private readonly history = inject(PageHistory);
  private readonly injector = inject(Injector);
  private readonly links = inject(ExternalLinkService);
  private readonly restart = inject(Restart);
  private readonly router = inject(Router);
  private readonly message = injectMessage();

  async open(
    navigation: Navigation,
    params: Params,
    link: UrlSegment[],
    query: Params,
  ): Promise<GuardResult> {
    // The whole link, with company, project and query. Sign-in and restart get it as the place to
    // come back to, so that the checks run again from the top.
    const url = this.router.serializeUrl(navigation.extractedUrl);
    try {
      const isThere = await this.enter(url, toTenantName(params['tenant']), params['projectId']);
      // False goes to the router as it is; true gives way to the address. For
      // "/e/acme/harbour/n/5?x=1" that is "/n/5;x=1".
      return isThere && this.router.parseUrl(toProjectAddress(link, query));
    } catch (failure) {
      console.warn('ExternalLinkOpener: the link leads nowhere', failure);
      if (!this.editedData.edited) return this.router.createUrlTree(['/']);
      // Whoever has typed something stays with it.
      navigation.abort();
      return false;
    }
  }

  /** False when another navigation, or a new start, has taken the place of this one and opens the link again. */
  private async enter(url: string, tenant: string | null, projectId: string): Promise<boolean> {
    if (!tenant) throw new KnError('Invalid Company');
    const toSignIn = {
      grantedRedirectURL: url,
      deniedRedirectURL: ['/', signInSegment, { tenant, projectId }],
    };
    const { isAuthenticated } = this.auth;
    // A guard may call inject(), which fails after an await, so the injector has to be put back
    // around it.
    if (isAuthenticated && !(await runInInjectionContext(this.injector, pinLockGuard))) return false;
    // Comes before the sign-in, so that nobody signs in for a link that this build refuses. It
    // throws instead of returning false.
    await this.links.refuseClosed(tenant, projectId);
    if (!isAuthenticated) {
      await this.access.deny(toSignIn);
      return false;
    }
    // False means that the user has agreed to change company. A logout that does not go through
    // counts as a cancelled link.
    if (!(await this.links.validateTenant(tenant))) {
      const message = this.message(VeldraTK.LoginUseCompanyMessage, { company: tenant });
      if (!(await this.auth.logout({ ...toSignIn, message }))) throw new KnError('User Cancelled');
      return false;
    }
    if (!this.context.project) {
      const deniedRedirectURL = signInRoutes.projects({ projectId });
      await this.access.deny({ grantedRedirectURL: url, deniedRedirectURL });
      return false;
    }
    if (await this.links.validateProject(projectId)) return true;
    // Reached only after the user has agreed. It throws before the stored project changes, so a
    // failure here causes no restart.
    await this.links.selectProject(projectId);
    return this.startAnew(url);
  }

  /** Nothing of the former project stays, neither its menu nor what is cached. */
  private async startAnew(url: string): Promise<never> {
    await this.restart.atOnce(() => this.history.rename(url));
    // Never settles, so the navigation stays undecided and the router activates nothing for the
    // new project in the app that is about to end.
    return new Promise(() => undefined);
  }
}
