/*
 * Lets an invited person complete the own record through the link in a mail, and signs them in
 * with the password they chose. Opening loads the record and its permissions with the token of the
 * link, and shows either a form or an error of the link. Sending goes through two stages, saving
 * and signing in, and `stored` remembers that the first is done. Until the sign-in, requests use a
 * client made for the tenant of the link, so a session that is already open plays no part in them.
 */
import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { Conditions } from '@app/core/permissions/conditions';
import { normalizePermissions } from '@app/core/permissions/normalize-permissions';
import { PermissionChecker } from '@app/core/permissions/permission-checker';
import { SendingForm } from '@app/core/sending-form';
import { Authentication } from '@app/core/session/auth-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { AppUserFormProvider } from '@app/core/users/app-user-form-provider';
import { AppUserProvisioningProvider } from '@app/core/users/app-user-provisioning-provider';
import { placeholderName } from '@app/core/users/placeholder-name';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { PasswordAdvanced } from '@library/inputs/password-advanced/password-advanced';
import { PasswordIndicator } from '@library/inputs/password-indicator/password-indicator';
import { Text } from '@library/inputs/text/text';
import { Message } from '@library/kit/message/message';
import { MeCompleteRegistrationFormControl } from '@library/user-provisioning/form-controls/me-complete-registration-form-control';
import { RequiredMark } from '@library/user-provisioning/inputs/required-mark';
import {
  LabelledUserField,
  UserFieldLabelService,
} from '@library/user-provisioning/user-field-label-service';
import { UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { TranslatePipe } from '@ngx-translate/core';
import {
  Client,
  ErrorType,
  Interceptor,
  MeClient,
  OAuthWithPassword,
  UserInfo,
  UserPermission,
  ensureKnError,
  isAbortError,
} from '@sdk';
import { injectSending } from '../sending';
import { LostAnswer } from '../lost-answer';
import { LinkError, MailLink, injectLinkErrors, openingMailLink } from '../mail-link';
import { signInRoutes } from '../sign-in-routes';
import { UserAccessBox } from '../user-access-box/user-access-box';

interface TextField {
  key: LabelledUserField;
  autocomplete: string;
  inputmode?: string;
  isMarked?: boolean;
}

const { Email, FirstName, LastName, Password, Phone, Username } = UserInfoControlKey;

/** Who follows an invitation completes the own record, chooses a password, and is signed in. */
@Component({
  selector: 'kv-complete-registration',
  imports: [Message, PasswordAdvanced, PasswordIndicator, RequiredMark, Text, TranslatePipe, UserAccessBox],
  templateUrl: './complete-registration.html',
  styleUrl: '../linked-screen.css',
})
export class CompleteRegistration extends SendingForm {
  private readonly access = inject(UserAccessManager);
  private readonly auth = inject(Authentication);
  private readonly conditions = inject(Conditions);
  private readonly errors = inject(ErrorService);
  private readonly forms = inject(MeCompleteRegistrationFormControl);
  private readonly interceptor = inject(Interceptor);
  private readonly location = inject(Location);
  private readonly permissions = inject(AppUserFormProvider);
  private readonly router = inject(Router);
  private readonly settings = inject(TenantSettingsService);
  private readonly text = injectText();

  protected readonly keys = VeldraTK;
  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  protected readonly passwordKey = Password;
  protected readonly textFields: TextField[] = [
    { key: Email, autocomplete: 'email', inputmode: 'email' },
    { key: Username, autocomplete: 'username', isMarked: true },
    { key: FirstName, autocomplete: 'given-name', isMarked: true },
    { key: LastName, autocomplete: 'family-name', isMarked: true },
    { key: Phone, autocomplete: 'tel', inputmode: 'tel' },
  ];

  /**
   * Undefined until the link has proved good and the tenant is set; `user` is filled before it, so
   * saving can rely on both.
   */
  protected readonly form = signal<KnControlGroup | undefined>(undefined);
  protected readonly linkError = signal<LinkError | undefined>(undefined);
  protected readonly submitError = signal('');

  private readonly toLinkError = injectLinkErrors(VeldraTK.CompleteRegistrationErrorInvalidLink);
  /**
   * Read once, so a retry uses the same link; undefined where the address carries none.
   */
  private readonly link = openingMailLink();
  private readonly lostAnswer = new LostAnswer(true);
  private user?: UserInfo;
  /** As the platform has stored them: the link is spent then, and only the sign-in is left to do. */
  private stored?: OAuthWithPassword;

  constructor() {
    super();
    injectSending(this.busy);
    const provider = inject(AppUserProvisioningProvider);
    // Sets both flags at once. They belong to a provider that outlives this screen, so they must
    // be reset when it is destroyed, or other forms would go without these checks.
    const skipChecks = (skip: boolean) => (provider.skipCheckEmail = provider.skipGetUserByUsername = skip);
    skipChecks(true);
    this.destroyRef.onDestroy(() => skipChecks(false));
    void this.open();
  }

  protected find(form: KnControlGroup, key: UserInfoControlKey): KnControl | undefined {
    return (form.get(key) as KnControl | null) ?? undefined;
  }

  protected hasValue(control: KnControl): boolean {
    // Its result is dropped: reading it is what makes the template notice changes, since
    // control.value is a plain property.
    control.revision();
    return !!control.value;
  }

  protected register(form: KnControlGroup): Promise<void> {
    return this.submit(form, async () => {
      this.submitError.set('');
      // After a save whose sign-in failed, the next attempt starts with the stored credentials and
      // does not send the spent link again. The link is there for certain, as only load() sets a
      // form.
      await this.signIn(this.stored ?? (await this.save(form, this.link!)));
    });
  }

  /**
   * An aborted request needs no message, nor does a failure from which the sign-in can go on
   * elsewhere. The password is passed on only once it is stored; before that it is undefined.
   */
  protected async fail(failure: unknown): Promise<void> {
    const { password } = this.stored ?? {};
    if (isAbortError(failure) || (await this.access.continueSignIn(failure, { password }))) return;
    this.submitError.set(this.describe(failure));
  }

  private async open(): Promise<void> {
    // Handed to the link error so that the person can try again; it runs the whole opening anew
    // and clears the former error first.
    const retry = () => void this.open();
    this.linkError.set(undefined);
    this.busy.set(true);
    try {
      if (this.link) await this.load(this.link);
      else this.linkError.set(this.toLinkError(retry));
    } catch (failure) {
      this.linkError.set(this.toLinkError(retry, failure));
    } finally {
      this.busy.set(false);
    }
  }

  private async load(link: MailLink): Promise<void> {
    const me = new MeClient(this.connect(link));
    // Both requests carry the token, and one failure is enough to end the loading in the catch of
    // open().
    const [user, permissions] = await Promise.all([me.get(link.token), me.getPermissions(link.token)]);
    // Whoever has left in the meantime must not have their tenant switched by an answer that comes
    // late.
    if (this.destroyRef.destroyed) return;
    const form = this.buildForm(user, permissions);
    // Without a username, an e-mail address or a password field open to change, the registration
    // could not lead to a sign-in. A placeholder name passes here, as it is not empty.
    if (!user.username || !user.email || !form.get(Password)?.enabled) {
      this.linkError.set({ message: this.errors.unauthorizedRequestErrorMessage });
      return;
    }
    // Only a good link may end the session of somebody who works for another tenant.
    await this.settings.setTenant(link.tenant);
    this.user = user;
    form.events.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => (this.edited = form.dirty));
    this.form.set(form);
  }

  /**
   * Builds the form by the rights of the invited user. The checker sits on a shared provider only
   * during this synchronous call, and `finally` removes it even if building fails; otherwise later
   * forms would be judged by the wrong person's rights.
   */
  private buildForm(user: UserInfo, permissions: UserPermission[]): KnControlGroup {
    this.permissions.invited = new PermissionChecker(
      normalizePermissions(permissions),
      () => this.conditions,
    );
    try {
      const form = this.forms.buildRoot({ user });
      const username = form.get(Username);
      // A placeholder is emptied so that the person has to think of a name. Where the name is
      // locked it stays, since an empty field could not be filled.
      if (username?.enabled && user.username.startsWith(placeholderName)) username.setValue('');
      return form;
    } finally {
      this.permissions.invited = undefined;
    }
  }

  private async save(form: KnControlGroup, link: MailLink): Promise<OAuthWithPassword> {
    // The form's values lie over the loaded record, so what has no field here goes back as it
    // came.
    const record = { ...this.user!, ...this.forms.toDataModel(form) };
    const credentials = { username: record.username, password: record.password };
    const client = this.connect(link);
    // If outlive() resolves, the record counts as stored in spite of the failure. If it rejects,
    // `stored` stays unset and the next attempt saves again.
    await new MeClient(client)
      .update(record, link.token)
      .catch((failure) => this.lostAnswer.outlive(failure, client, credentials));
    this.stored = credentials;
    // Further edits would be lost, because a new attempt only signs in. The values have been read
    // above, before the form is disabled.
    form.disable();
    return credentials;
  }

  private async signIn(credentials: OAuthWithPassword): Promise<void> {
    // Has to come after form.disable(), whose event copies form.dirty into `edited` once more.
    this.edited = false;
    await this.auth.makeWay(this.router.url);
    await this.auth.login(credentials);
    // Neither the way back nor a reload before the next screen has come must lead to a link that has been used.
    this.location.replaceState('/');
    await this.router.navigate(signInRoutes.projects(), { replaceUrl: true });
  }

  /** The link stands for the user: whoever is signed in has no part in it. */
  private connect({ tenant }: MailLink): Client {
    return this.settings.connectTo(tenant, this.interceptor);
  }

  private describe(failure: unknown): string {
    // Before the record is stored, a refusal can only concern the link. Afterwards it comes from
    // the sign-in, and blaming the link would mislead.
    if (ensureKnError(failure).type === ErrorType.Unauthorized && !this.stored)
      return this.text(VeldraTK.CompleteRegistrationErrorInvalidLink);
    return this.errors.explain(failure, this.text(VeldraTK.CompleteRegistrationActionRegisterFail));
  }
}
