/*
 * Collects a new password and sends it either with the token of an e-mail link or as the signed-in
 * user. A link is checked first: open fetches its user, and the form is ready only after that.
 * From submit the way parts into reset and change, which both give a failure to the same
 * LostAnswer, so that a change whose answer was lost counts as done once the new password is
 * proven. Reset leads back to the sign-in, change on to the projects or to the setup of MFA.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { Authentication } from '@app/core/session/auth-service';
import { SignInInfo, isPasswordChangeRouteState } from '@app/core/session/sign-in-steps';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { Message } from '@library/kit/message/message';
import { ToastService } from '@library/kit/toast/toast.service';
import { CreatePassword } from '@library/inputs/create-password/create-password';
import { TranslatePipe } from '@ngx-translate/core';
import {
  Client,
  ErrorType,
  Interceptor,
  KnError,
  MeClient,
  PasswordChange as Passwords,
  ensureKnError,
  isAbortError,
} from '@sdk';
import { injectSending } from '../sending';
import { LostAnswer, getRefusalCode } from '../lost-answer';
import { LinkError, MailLink, injectLinkErrors, openingMailLink } from '../mail-link';
import { openingNavigation } from '../opening-navigation';
import { signInRoutes } from '../sign-in-routes';
import { UserAccessBox } from '../user-access-box/user-access-box';

/** Sets a new password: for who follows a link from an e-mail, or for who has signed in and must change it. */
@Component({
  selector: 'kv-password-change',
  imports: [Autofocus, CreatePassword, Message, TranslatePipe, UserAccessBox],
  templateUrl: './password-change.html',
  styleUrl: '../linked-screen.css',
})
export class PasswordChange {
  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;

  private readonly auth = inject(Authentication);
  private readonly access = inject(UserAccessManager);
  private readonly errors = inject(ErrorService);
  private readonly client = inject(Client);
  private readonly interceptor = inject(Interceptor);
  private readonly router = inject(Router);
  private readonly settings = inject(TenantSettingsService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  private readonly me = inject(MeClient);

  private readonly navigation = openingNavigation();
  private readonly oldPassword = (this.navigation.info as SignInInfo | undefined)?.password;

  protected readonly link = openingMailLink();
  /**
   * Either counts as proof: the old password comes with the navigation from the sign-in, and
   * isReady turns true for a link only after open has succeeded. Without them a refusal is doubted
   * only after an unanswered try.
   */
  private readonly lostAnswer = new LostAnswer(!!this.link || !!this.oldPassword);
  /** Of whom the link was sent to. */
  private username = '';
  protected readonly control = new KnControl<Passwords>();
  protected readonly config = {
    showOldPassword: !this.link && !this.oldPassword,
    isRequired: true,
    showStrengthIndicator: true,
    canCopy: true,
    canGenerate: true,
  };

  /**
   * Without a link there is nothing to check, so the form is ready at once.
   */
  protected readonly isReady = signal(!this.link);
  protected readonly linkError = signal<LinkError | undefined>(undefined);
  private readonly toLinkError = injectLinkErrors(VeldraTK.PasswordChangeErrorInvalidLink);
  protected readonly submitError = signal('');
  protected readonly busy = injectSending();
  private readonly form = viewChild.required(CreatePassword);

  constructor() {
    if (this.link) void this.open(this.link);
  }

  protected async submit(): Promise<void> {
    this.control.setSubmitted();
    // Busy is set below with no await in between, so a second Enter sends nothing.
    if (this.form().groupControl.invalid || this.busy()) return;
    const { oldPassword, password } = this.control.value!;
    // The password from the navigation wins over the field, which is not shown then. With neither,
    // as is usual for a link, oldPassword is undefined and not null.
    const passwords = { oldPassword: this.oldPassword ?? oldPassword ?? undefined, password };
    this.submitError.set('');
    this.busy.set(true);
    try {
      await (this.link ? this.reset(passwords, this.link) : this.change(passwords));
    } catch (failure) {
      if (!isAbortError(failure)) this.submitError.set(this.describe(ensureKnError(failure)));
    } finally {
      this.busy.set(false);
    }
  }

  protected logout(): void {
    void this.auth.logout();
  }

  /**
   * Runs again as the retry of its own error, so it clears the last one first.
   */
  private async open(link: MailLink): Promise<void> {
    this.linkError.set(undefined);
    this.busy.set(true);
    try {
      // Asked before anything is changed: a bad link throws here, and setTenant is not reached.
      const { username } = await new MeClient(this.connect(link)).get(link.token);
      this.username = username;
      // Only a good link may end the session of somebody who works for another tenant.
      await this.settings.setTenant(link.tenant);
      this.isReady.set(true);
    } catch (failure) {
      this.linkError.set(this.toLinkError(() => void this.open(link), failure));
    } finally {
      this.busy.set(false);
    }
  }

  private async reset(passwords: Passwords, link: MailLink): Promise<void> {
    const client = this.connect(link);
    const credentials = { username: this.username, password: passwords.password };
    // When outlive returns instead of throwing, checkPassword has accepted the new password, and
    // the reset goes on as if it had been answered.
    await new MeClient(client)
      .resetPassword(passwords, link.token)
      .catch((failure) => this.lostAnswer.outlive(failure, client, credentials));
    const signIn = signInRoutes.options();
    // Comes before the navigation, since somebody else than the user of the link may be signed in.
    await this.auth.makeWay(signIn);
    await this.finish(signIn);
  }

  private async change(passwords: Passwords): Promise<void> {
    const credentials = { username: this.auth.userInfo?.username ?? '', password: passwords.password };
    try {
      this.auth.userInfo = await this.me.updatePassword(passwords);
    } catch (failure) {
      // Throws, or returns if the new password already holds. In that case userInfo was not
      // assigned above, and refreshUser below is what can bring it up to date.
      await this.lostAnswer.outlive(failure, this.client, credentials);
    }
    // From here on a failure must not read as if the old password still held.
    await this.auth.refreshUser().catch((error) => console.warn('PasswordChange.change', error));
    // Taken from the navigation that opened the screen, so a project asked for before this detour
    // is still known.
    const { state } = this.navigation;
    const params = isPasswordChangeRouteState(state) ? state.params : undefined;
    if (this.auth.isMfaSetupRequired()) {
      // The setup is passed as an error because continueSignIn takes its next step from one.
      await this.access.continueSignIn(this.auth.createMfaSetupError(), { params });
    } else {
      await this.finish(signInRoutes.projects(params));
    }
  }

  private async finish(next: unknown[]): Promise<void> {
    this.toasts.success(this.text(CommonTK.FeedbackSuccess));
    await this.router.navigate(next);
  }

  /** The link stands for the user: whoever is signed in has no part in it. */
  private connect({ tenant }: MailLink): Client {
    return this.settings.connectTo(tenant, this.interceptor);
  }

  private describe(failure: KnError): string {
    if (failure.type === ErrorType.Unauthorized) return this.errors.passwordChangeInvalidLinkErrorMessage;
    // Undefined unless the platform refused by validation; outages, and codes not listed here such
    // as PasswordTooShort, end in the general message.
    const code = getRefusalCode(failure);
    if (code === 'InvalidPassword') return this.errors.passwordChangeInvalidPasswordErrorMessage;
    if (code === 'PasswordNotChanged') return this.errors.passwordChangeCannotBeSameErrorMessage;
    return this.errors.passwordChangeGenericErrorMessage;
  }
}
