/*
 * Presents the ways to sign in to the current tenant: its providers, its remembered users and the
 * form. On creation the address decides what happens first. An issuer in the query starts its
 * provider, and otherwise links with a tenant and a project are followed, which can switch the
 * tenant and go straight to the form. While a link is being followed the shared sending state is
 * on, and a failure is remembered so that the same link can be tried again.
 */
import { Component, Injector, computed, inject, runInInjectionContext } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Params, Router } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { toTenantName } from '@app/core/config/tenant-name';
import { DeviceRegistrationService } from '@app/core/device/device-registration-service';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { hasLoginOptions } from '@app/core/guards/login-options-guard';
import { SavedUser, SavedUsersService } from '@app/core/session/saved-users-service';
import { DisplayedAuthProvider, SsoService } from '@app/core/session/sso-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { ModalService } from '@library/kit/modal/modal.service';
import { TranslatePipe } from '@ngx-translate/core';
import { KnRequestError, ensureKnError } from '@sdk';
import { filter, merge, skip, tap } from 'rxjs';
import { injectSending } from '../sending';
import { ProviderButtons } from '../provider-buttons/provider-buttons';
import { ProviderSignIn } from '../provider-sign-in';
import { signInRoutes } from '../sign-in-routes';
import { TenantHeading } from '../tenant-heading/tenant-heading';

/**
 * A stored user joined with the provider he last used; without one he is led to the form.
 */
interface RememberedUser extends SavedUser {
  provider?: DisplayedAuthProvider;
}

/** Offers the ways in that the tenant allows. */
@Component({
  selector: 'kv-login',
  imports: [Icon, ProviderButtons, TenantHeading, TranslatePipe],
  templateUrl: './login.html',
  styleUrls: ['../screen.css', '../option-buttons.css', './login.css'],
})
export class Login {
  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;
  protected readonly platform = inject(Config).korvane;
  protected readonly signIn = inject(ProviderSignIn);

  private readonly access = inject(UserAccessManager);
  /**
   * Kept for hasLoginOptions, which needs an injection context, and that is gone once followLink
   * has awaited something.
   */
  private readonly injector = inject(Injector);
  private readonly modals = inject(ModalService);
  private readonly registration = inject(DeviceRegistrationService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly savedUsers = inject(SavedUsersService);
  private readonly settings = inject(TenantSettingsService);
  private readonly sso = inject(SsoService);
  private readonly text = injectText();
  private readonly following = injectSending();
  /**
   * Set when following a link fails and cleared when the next attempt starts; retries are let
   * through only in between.
   */
  private hasFailed = false;

  protected readonly providers = computed(() => this.sso.buildProviderWithLabels(false));
  /**
   * Empty while remembering is switched off, whatever is stored. A user with providerId '1' gets
   * that provider attached, one without an id gets undefined, and rememberUserLogin chooses the
   * way by that.
   */
  protected readonly users = computed((): RememberedUser[] => {
    const users = this.savedUsers.enabled ? this.savedUsers.users : [];
    return users.map((user) => ({
      ...user,
      provider: user.providerId ? this.sso.getProvider(user.providerId) : undefined,
    }));
  });

  constructor() {
    // Read once and decisive: with an issuer in the query, links are not followed at all.
    const issuer = this.route.snapshot.queryParams['iss'] as string | undefined;
    if (issuer) this.continueWith(issuer);
    else this.followLinks();
  }

  /** A link from outside leads to a project. */
  private get projectId(): string | undefined {
    // Read anew at each use, since the parameters can change while the screen stays open.
    return this.route.snapshot.params['projectId'];
  }

  /**
   * The provider gets the name as a hint. The form gets it through the address, together with the
   * ticked checkbox and the project.
   */
  protected async rememberUserLogin({ username, provider }: RememberedUser): Promise<void> {
    const { projectId } = this;
    if (provider) await this.signIn.start(provider, username);
    else await this.router.navigate(signInRoutes.form({ username, rememberMe: true, projectId }));
  }

  protected async loginWithUser(): Promise<void> {
    await this.router.navigate(signInRoutes.form({ projectId: this.projectId }));
  }

  protected async removeUser({ username }: SavedUser): Promise<void> {
    const isConfirmed = await this.modals.openConfirm({
      title: this.text(VeldraTK.LoginRemoveMeUserTitle),
      message: this.text(VeldraTK.LoginRemoveMeUserMessage),
      confirmLabel: this.text(CommonTK.YesLabel),
      cancelLabel: this.text(CommonTK.NoLabel),
      isDestructive: true,
    });
    // Anything but a confirmation leaves the user stored.
    if (isConfirmed) this.savedUsers.remove(username);
  }

  /** The identity provider has begun the sign-in. */
  private continueWith(issuer: string): void {
    const provider = this.sso.getProviderByUrl(issuer);
    if (provider) void this.signIn.start(provider);
    else this.showError(CommonTK.SsoErrorAuthenticaionFailedMessage);
  }

  /**
   * The route does not emit when the same address is opened again, so the denied events serve as a
   * second trigger. The first event after subscribing is skipped, and later ones count only after
   * a failure, as otherwise each of them would follow the link a second time.
   */
  private followLinks(): void {
    // Whoever opens a link again that has led nowhere tries once more, at the same address.
    const retries = this.access.deniedEvent.pipe(
      skip(1),
      filter(() => this.hasFailed),
      tap(() => this.access.showError(null)),
    );
    // A retry carries no parameters of its own, so both triggers read the snapshot. The parameters
    // emit on subscription, which covers the link that opened the screen.
    merge(this.route.params, retries)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.followLink(this.route.snapshot.params));
  }

  private async followLink({ tenant, projectId }: Params): Promise<void> {
    // Cleared at the start, so that further events are ignored while this attempt is running.
    this.hasFailed = false;
    // Both parts are needed: a visit without a project leaves the tenant as it is.
    if (!tenant || !projectId) return;
    this.following.set(true);
    try {
      // The guard has asked for the latest already.
      const isKnown = this.platform.tenantSettings && toTenantName(tenant) === this.platform.tenant;
      // Acme in the link matches acme in the configuration, and no request is made. The same name
      // without loaded settings still counts as unknown and is fetched.
      if (!isKnown) await this.settings.setTenant(tenant);
      // Waits until the tenant is settled, but is not awaited itself, so the user is not held up
      // by it.
      void this.registration.register();
      // A screen with a single button helps nobody.
      if (!runInInjectionContext(this.injector, hasLoginOptions)) {
        // Replaces the entry in the history; otherwise going back from the form would open this
        // link and lead forward again.
        await this.router.navigate(signInRoutes.form({ projectId }), { replaceUrl: true });
      }
    } catch (failure) {
      this.hasFailed = true;
      this.access.showError(ensureKnError(failure));
    } finally {
      // Turned off after a failure as well, so that the user can still sign in another way.
      this.following.set(false);
    }
  }

  private showError(key: string): void {
    this.access.showError(new KnRequestError(this.text(key)));
  }
}
