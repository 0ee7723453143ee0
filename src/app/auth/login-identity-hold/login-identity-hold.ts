/*
 * Offers a single button that leads to the build's identity provider. A click runs identitySignIn,
 * which works out the return address, writes it into a sign-in state, builds the provider's
 * address from both and has ProviderSignIn open it. In the native app the constructor can take the
 * same step without a click.
 */
import { Component, inject } from '@angular/core';
import { AppDeviceService } from '@app/core/device/app-device-service';
import { Environment } from '@app/core/environment';
import { identityAuthorizeSegment } from '@app/core/route-segments';
import { buildAuthorizationUrl, getIdentityRedirectUri } from '@app/core/session/authorization-url';
import { writeOidcState } from '@app/core/session/oidc-state';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectSending } from '../sending';
import { openingNavigation } from '../opening-navigation';
import { ProviderSignIn } from '../provider-sign-in';

/** Offers the build's own identity provider, the only way in where there is one. */
@Component({
  selector: 'kv-login-identity-hold',
  template: `
    <button
      type="button"
      class="kn-button secondary option"
      [disabled]="inProgress()"
      (click)="identitySignIn()"
    >
      @if (provider?.providerLoginIcon; as icon) {
        <img [src]="icon" alt="" />
      }
      {{ provider?.providerLoginLabel }}
    </button>
  `,
  styleUrls: ['../screen.css', '../option-buttons.css'],
})
export class LoginIdentityHold {
  private readonly environment = inject(Environment);
  private readonly access = inject(UserAccessManager);
  private readonly device = inject(AppDeviceService);
  private readonly signIn = inject(ProviderSignIn);
  private readonly window = inject(WindowWrapper);

  /**
   * Can be missing, which the template tolerates and identitySignIn turns into an error.
   */
  protected readonly provider = this.environment.authProvider;
  protected readonly inProgress = injectSending();

  constructor() {
    const { state } = openingNavigation();
    // Starts by itself only on a native device and only if the navigation state carries the flag
    // as exactly true, so a navigation without state waits for the click. The promise needs no
    // handler here, as identitySignIn catches its failures.
    if (this.device.isNative() && state?.['nativeFirstLoad'] === true) void this.identitySignIn();
  }

  protected async identitySignIn(): Promise<void> {
    this.access.showError(null);
    this.inProgress.set(true);
    try {
      if (!this.provider) throw new Error('Auth Provider is not set');
      const { appId } = this.environment.korvane;
      const redirectUri = getIdentityRedirectUri(this.window, this.device.isNativeIos());
      // The return address goes into the state as well as into the provider's address. On the way
      // back it is read from the state again, to find the page the user was heading for.
      const state = await writeOidcState(appId, { redirectUri });
      const url = buildAuthorizationUrl(this.provider.authorizationEndpoint, appId, redirectUri, state);
      this.signIn.open(url, redirectUri, `/${identityAuthorizeSegment}`);
    } catch (failure) {
      console.error('LoginIdentityHoldComponent:', failure);
    } finally {
      // Runs after a failure too, so that the button can be used again.
      this.inProgress.set(false);
    }
  }
}
