/*
 * Fetches the provider's address and hands it to `open`, which either leaves the page or watches
 * the browser inside the application until the return address is loaded. The query of that address
 * then goes to the router. Failures while starting are shown through `UserAccessManager`, and
 * `inProgress` ends once the address has been opened, not when the user comes back.
 */
import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { InAppBrowserService } from '@app/core/device/in-app-browser-service';
import { signInSegment, ssoSegment } from '@app/core/route-segments';
import { DisplayedAuthProvider, SsoService } from '@app/core/session/sso-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ensureKnRequestError } from '@sdk';
import { Subscription } from 'rxjs';
import { injectSending } from './sending';

/** Sends the user to an identity provider, and brings the answer back. */
@Service()
export class ProviderSignIn {
  private readonly access = inject(UserAccessManager);
  private readonly browser = inject(InAppBrowserService);
  private readonly router = inject(Router);
  private readonly sso = inject(SsoService);
  private readonly text = injectText();
  private readonly window = inject(WindowWrapper);
  private readonly starting = injectSending();
  private answer?: Subscription;

  readonly inProgress = this.starting.asReadonly();

  async start(provider: DisplayedAuthProvider, loginHint?: string): Promise<void> {
    this.access.showError(null);
    this.starting.set(true);
    try {
      const { loginRedirectUri } = this.sso;
      const url = await this.sso.getProviderUrl(provider, loginRedirectUri, loginHint);
      // Thrown so that a missing address takes the same way to the user as a failed request.
      if (!url) throw new Error(this.text(CommonTK.SsoErrorAuthenticaionFailedMessage));
      this.open(url, loginRedirectUri, `/${signInSegment}/${ssoSegment}`);
    } catch (failure) {
      this.access.showError(ensureKnRequestError(failure));
    } finally {
      this.starting.set(false);
    }
  }

  /**
   * A page leaves for the provider and is opened again at `returnUri`. The native application stays, and goes
   * to `route` as soon as the browser that it opens is sent to `returnUri`.
   */
  open(url: string, returnUri: string, route: string): void {
    if (!this.browser.isAvailable) return this.window.location.assign(url);
    // Ends the watch of an earlier attempt, or both would react to one answer.
    this.answer?.unsubscribe();
    // Subscribed before the browser opens, so that its first address is not missed.
    this.answer = this.browser.loadStart.subscribe((address) => {
      if (!address.startsWith(returnUri)) return;
      this.answer?.unsubscribe();
      this.browser.close();
      // `search` keeps the question mark and the escapes: an answer ending in "?code=a%2Bb" leads
      // to "/login/sso?code=a%2Bb".
      void this.router.navigateByUrl(route + new URL(address).search);
    });
    this.browser.open(url);
  }
}
