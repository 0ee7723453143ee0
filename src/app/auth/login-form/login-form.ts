/*
 * Logs in with a username and a password and goes on to the projects. The address prepares the
 * form: fillIn sets the name and the checkbox from it and keeps the project in params for later.
 * The method authorize runs one attempt at a time and offers a failure to the access manager
 * first, so that an unfinished sign-in can go on elsewhere before anything is shown as an error.
 */
import { Component, ElementRef, afterNextRender, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { Authentication } from '@app/core/session/auth-service';
import { SavedUsersService } from '@app/core/session/saved-users-service';
import { SignInParams } from '@app/core/session/sign-in-steps';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { Password } from '@library/inputs/password/password';
import { Text } from '@library/inputs/text/text';
import { TranslatePipe } from '@ngx-translate/core';
import { KnRequestError, isAbortError } from '@sdk';
import { combineLatest } from 'rxjs';
import { injectSending } from '../sending';
import { requiredText } from '../required-text';
import { signInRoutes } from '../sign-in-routes';
import { TenantHeading } from '../tenant-heading/tenant-heading';

/** Signs in with a username and a password, or leads to what the sign-in still lacks. */
@Component({
  selector: 'kv-login-form',
  imports: [Checkbox, Password, RouterLink, TenantHeading, Text, TranslatePipe],
  templateUrl: './login-form.html',
  styleUrl: '../screen.css',
})
export class LoginForm {
  protected readonly commonTK = CommonTK;
  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;

  protected readonly username = new KnControl<string>(requiredText());
  protected readonly password = new KnControl<string>(requiredText());
  protected readonly rememberMe = new KnControl<boolean>();
  /**
   * Groups the same controls that the fields use, so that authorize can mark and check them
   * together.
   */
  private readonly form = new KnControlGroup({
    username: this.username,
    password: this.password,
    rememberMe: this.rememberMe,
  });

  protected readonly mayRemember = inject(SavedUsersService).enabled;
  protected readonly inProgress = injectSending();

  private readonly access = inject(UserAccessManager);
  private readonly auth = inject(Authentication);
  private readonly errors = inject(ErrorService);
  private readonly router = inject(Router);
  /**
   * Replaced as a whole whenever the address changes, and handed on by authorize to whichever
   * screen comes next.
   */
  private params: SignInParams = {};

  constructor() {
    const { params, queryParams } = inject(ActivatedRoute);
    // The query is spread last, so it wins over a path parameter of the same name: ada in the path
    // and inspector in the query give inspector. Both streams emit on subscription, which fills
    // the fields before the first render.
    combineLatest([params, queryParams])
      .pipe(takeUntilDestroyed())
      .subscribe(([params, query]) => this.fillIn({ ...params, ...query }));

    // The password, for who was remembered.
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const isEmpty = (field: HTMLInputElement) => !field.value;
    // The inputs do not exist until the first render. The first one without a value gets the
    // focus, which is the username unless the address has supplied it.
    afterNextRender(() => [...host.querySelectorAll('input')].find(isEmpty)?.focus());
  }

  protected async authorize(): Promise<void> {
    this.form.setSubmitted();
    // Enter can submit again while a login is running; that second attempt is dropped here.
    if (this.form.invalid || this.inProgress()) return;
    // The assertions rest on the validity check above. Only the name is trimmed, as blanks may be
    // part of a password.
    const username = this.username.value!.trim();
    const password = this.password.value!;
    const rememberMe = this.rememberMe.value ?? undefined;
    // Taken before the first await, so a change of address during the login does not alter where
    // this attempt leads.
    const { params } = this;
    this.inProgress.set(true);
    try {
      await this.auth.login({ username, password }, rememberMe);
      // The message of an earlier attempt stays until a login succeeds.
      this.access.showError(null);
      await this.router.navigate(signInRoutes.projects(params));
    } catch (failure) {
      if (isAbortError(failure)) return;
      // Has to come before the error is shown, because a failure such as a forced password change
      // only leads to another screen. That screen needs the password just typed, so it goes along.
      if (await this.access.continueSignIn(failure, { password, rememberMe, params })) return;
      this.access.showError(new KnRequestError(this.errors.explain(failure)));
    } finally {
      this.inProgress.set(false);
    }
  }

  /**
   * A missing name leaves the field alone, and the checkbox is only ever ticked here, not cleared.
   * The project is different: an address without one removes the former.
   */
  private fillIn({ username, rememberMe, projectId }: Record<string, string | undefined>): void {
    if (username !== undefined) this.username.setValue(username);
    if (rememberMe === 'true') this.rememberMe.setValue(true);
    this.params = { projectId };
  }
}
