/*
 * Turns the access manager's error and denial events into signals for the template, and works out
 * which buttons go with them. The errors come from the manager, but the frame decides when one
 * ends: it calls showError(null) after a later navigation and on its own destruction. The way back
 * is computed from the address of the last successful navigation, and the retry action exists only
 * while the settings report a failure.
 */
import { Component, DestroyRef, Injector, computed, inject, runInInjectionContext } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { ErrorService } from '@app/core/errors/error-service';
import { hasLoginOptions } from '@app/core/guards/login-options-guard';
import { requestPasswordChangeSegment, signInFormSegment, signInSegment } from '@app/core/route-segments';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Message } from '@library/kit/message/message';
import { filter, map } from 'rxjs';
import { UserAccessBox } from '../user-access-box/user-access-box';

/** The frame of the sign-in screens: tells why the user is here and what went wrong. */
@Component({
  selector: 'kv-user-access',
  imports: [Message, RouterOutlet, UserAccessBox],
  templateUrl: './user-access.html',
  styleUrl: './user-access.css',
})
export class UserAccess {
  private readonly access = inject(UserAccessManager);
  private readonly errors = inject(ErrorService);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);
  private readonly settings = inject(TenantSettingsService);
  private readonly text = injectText();

  /** The platform and the browser have words of their own for what may pass. */
  protected readonly error = toSignal(
    this.access.errorEvent.pipe(map((error) => error && (this.errors.explainDelay(error) ?? error.message))),
  );
  protected readonly denial = toSignal(this.access.deniedEvent);
  protected readonly backButtonRoute = computed(() => this.findWayBack());

  /** Only missing settings leave a screen on which nothing else can be tried. */
  protected readonly errorActions = computed(() =>
    this.settings.failure
      ? [
          {
            label: this.text(SharedTermsTK.ActionRetry),
            type: 'secondary',
            action: () => void this.access.retry(),
          },
        ]
      : undefined,
  );

  constructor() {
    // Called from the constructor because takeUntilDestroyed without an argument needs an
    // injection context.
    this.dropOldErrors();
    // A navigation that leaves the frame destroys it before NavigationEnd, when the subscription
    // in dropOldErrors has already ended, so the error is cleared here as well.
    inject(DestroyRef).onDestroy(() => this.access.showError(null));
  }

  /** An error goes with the screen that it appeared on; one from the way to a screen belongs to that screen. */
  private dropOldErrors(): void {
    // Undefined while no navigation runs, and null during the first one, which has none before it.
    const lastScreen = () => this.router.currentNavigation()?.previousNavigation;
    let raisedAfter = lastScreen();
    this.access.errorEvent.pipe(takeUntilDestroyed()).subscribe(() => (raisedAfter = lastScreen()));
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        // The two are compared by identity. An error raised during the navigation that now ends
        // noted the same previous navigation and stays; one raised while the screen stood still
        // noted undefined, which matches neither null nor an object, and is cleared.
        if (raisedAfter !== lastScreen()) this.access.showError(null);
      });
  }

  /**
   * Undefined means no back button. The password request leads back to the form, and the form
   * leads back to the options if there are any.
   */
  private findWayBack(): string | undefined {
    const url = this.router.lastSuccessfulNavigation()?.finalUrl;
    // Only the path segments are joined, so query and matrix parameters do not disturb the
    // comparisons below.
    const path = url?.root.children['primary']?.segments.map((segment) => segment.path).join('/');
    if (path === `${signInSegment}/${requestPasswordChangeSegment}`)
      return `/${signInSegment}/${signInFormSegment}`;
    // The guard function injects what it needs, and a computed runs outside an injection context,
    // so it is given one here. It is not asked unless the form is showing.
    const leadsFromOptions =
      path === `${signInSegment}/${signInFormSegment}` &&
      runInInjectionContext(this.injector, hasLoginOptions);
    return leadsFromOptions ? `/${signInSegment}` : undefined;
  }
}
