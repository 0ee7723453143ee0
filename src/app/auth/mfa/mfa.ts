/*
 * Takes a one-time code as a step of signing in and moves on to the choice of a project. The
 * navigation that opened the screen decides the course: a user who has an app only types a code,
 * while for a setup a secret is made here and sent to the platform once a code has matched it on
 * the device. Either way the code ends in a login. A failure is first offered to UserAccessManager
 * as a possible next step, and shown only if it is none.
 */
import { Component, inject, resource, signal } from '@angular/core';
import { Router } from '@angular/router';
import { DeviceClock } from '@app/core/device/device-clock';
import { ErrorService } from '@app/core/errors/error-service';
import { Authentication } from '@app/core/session/auth-service';
import { MfaRouteState, MfaStatus, SignInInfo } from '@app/core/session/sign-in-steps';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { KnControl } from '@library/controls/kn-control';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { ClipboardService } from '@library/kit/clipboard/clipboard-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { loadLate } from '@library/foundation/load-late';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { ContentViewerLink } from '@library/kit/modal/content-modal/content-viewer-link';
import { Text } from '@library/inputs/text/text';
import { TranslatePipe } from '@ngx-translate/core';
import { KnError, MeClient, ensureKnRequestError, isAbortError } from '@sdk';
import { injectSending } from '../sending';
import { openingNavigation } from '../opening-navigation';
import { requiredText } from '../required-text';
import { signInRoutes } from '../sign-in-routes';
import type { Authenticator } from './authenticator';

/** Asks for a one-time code, and sets up the app that makes them where the user has none yet. */
@Component({
  selector: 'kv-mfa',
  imports: [Autofocus, ContentViewerLink, Icon, Text, TranslatePipe],
  templateUrl: './mfa.html',
  styleUrls: ['../screen.css', './mfa.css'],
})
export class Mfa {
  protected readonly commonTK = CommonTK;
  protected readonly sharedTK = SharedTermsTK;
  protected readonly code = new KnControl<string>(requiredText());
  protected readonly inProgress = injectSending();

  private readonly access = inject(UserAccessManager);
  private readonly auth = inject(Authentication);
  private readonly clipboard = inject(ClipboardService);
  private readonly clock = inject(DeviceClock);
  private readonly errors = inject(ErrorService);
  private readonly me = inject(MeClient);
  private readonly router = inject(Router);
  private readonly text = injectText();

  private readonly navigation = openingNavigation();
  private readonly state = this.navigation.state as MfaRouteState;
  /**
   * The router keeps state in the browser's history but not info, so the password does not land
   * there.
   */
  private readonly password = (this.navigation.info as SignInInfo | undefined)?.password;

  protected readonly isSetup = this.state.mfaStatus === MfaStatus.MfaSetupRequired;
  /** Most users have set it up long ago. */
  protected readonly authenticator = signal<Authenticator | undefined>(undefined);
  /**
   * While there is no authenticator the params are undefined, and a resource does not run its
   * loader then.
   */
  protected readonly qrCode = resource({
    params: () => this.authenticator()?.keyUri,
    loader: ({ params: keyUri }) => toImage(keyUri),
  });

  constructor() {
    if (this.isSetup) void this.createAuthenticator();
  }

  protected async verify(): Promise<void> {
    // Tested and set with no await in between, so a second Enter cannot send the code twice.
    if (this.inProgress()) return;
    this.code.setSubmitted();
    if (this.code.invalid) return;
    this.access.showError(null);
    this.inProgress.set(true);
    const { rememberMe, params } = this.state;
    try {
      // Authenticator apps show it in two groups.
      await this.signIn(this.code.value!.replace(/\s/g, ''));
      await this.router.navigate(signInRoutes.projects(params));
    } catch (failure) {
      if (isAbortError(failure)) return;
      const known = { password: this.password, rememberMe, params };
      // On a true answer the sign-in goes on elsewhere, so no error is shown here.
      if (await this.access.continueSignIn(failure, known)) return;
      this.access.showError(ensureKnRequestError(failure));
    } finally {
      this.inProgress.set(false);
    }
  }

  protected logout(): void {
    if (!this.inProgress()) void this.auth.logout();
  }

  protected async copySecret(): Promise<void> {
    await this.clipboard.setText(this.authenticator()?.secret, { silent: false });
  }

  private async signIn(code: string): Promise<void> {
    if (this.isSetup) {
      const authenticator = this.authenticator();
      const isRight = () => !!authenticator?.accepts(code, this.clock.now());
      // The clock is corrected only after a mismatch, and isRight reads it anew on the second
      // call. With a device 150 seconds off, five periods, the first check fails and the second
      // passes once the clock is right. Without a correction the mismatch stands.
      if (!isRight() && !((await this.clock.correct()) && isRight())) {
        throw new KnError(this.text(CommonTK.MfaInvalidMessage));
      }
      // Not earlier: a secret that the user's app does not hold could lock them out. A missing
      // authenticator has failed isRight above, so the assertion holds.
      await this.me.setVirtualMfaCode(authenticator!.secret);
    }
    await this.auth.login({ mfa_token: code }, this.state.rememberMe);
  }

  private async createAuthenticator(): Promise<void> {
    const user = this.auth.userInfo;
    // The authenticator needs a username as its label, so without a user the session ends with an
    // error.
    if (!user) return void this.auth.logout({ error: this.errors.unhandledErrorMessage });
    const file = await loadLate(() => import('./authenticator'));
    if (file) this.authenticator.set(new file.Authenticator(user.username));
  }
}

/** As a drawing, so that it is sharp on every screen. */
async function toImage(text: string): Promise<string> {
  const { default: qrCode } = await import('qrcode');
  // Level L needs the fewest modules, which keeps the drawing coarse and easier to scan.
  const drawing = await qrCode.toString(text, { type: 'svg', errorCorrectionLevel: 'L', margin: 0 });
  // Encoded because a # in the drawing's colours would otherwise end the data URL.
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`;
}
