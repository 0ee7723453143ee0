/*
 * Asks for the name of a tenant and makes it the current one. The field starts with the configured
 * tenant, and one from the address replaces it. Submitting validates the name, loads the settings
 * of the tenant, registers the device and moves on to the sign-in options. A failure leaves the
 * user on the screen with an explanation.
 */
import { Component, effect, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { DeviceRegistrationService } from '@app/core/device/device-registration-service';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { KnControl } from '@library/controls/kn-control';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { PageLife } from '@library/foundation/device/page-life';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { Text } from '@library/inputs/text/text';
import { TranslatePipe } from '@ngx-translate/core';
import { KnError, ensureKnError } from '@sdk';
import { injectSending } from '../sending';
import { signInRoutes } from '../sign-in-routes';

/** Asks for the tenant where the build fixes none. */
@Component({
  selector: 'kv-tenant-selector',
  imports: [Autofocus, Text, TranslatePipe],
  template: `
    <form novalidate autocapitalize="none" (submit)="$event.preventDefault(); setTenant()">
      <kn-text
        knAutofocus
        name="tenant"
        autocomplete="organization"
        [label]="commonTK.CompanyLabel | translate"
        [control]="control"
      />
      <button class="kn-button" [disabled]="busy()">{{ sharedTK.ActionNext | translate }}</button>
    </form>
  `,
  styleUrl: '../screen.css',
})
export class TenantSelector {
  /** From the address, like the project. */
  readonly tenant = input<string>();
  /**
   * Passed on to the sign-in options, so that a link to a project survives the detour; if
   * undefined, it is left out of the address.
   */
  readonly projectId = input<string>();

  protected readonly commonTK = CommonTK;
  protected readonly sharedTK = SharedTermsTK;
  /**
   * Also reported to the shared `Sending`, so the frame around the screen knows of it and not just
   * this button.
   */
  protected readonly busy = injectSending();
  protected readonly control: KnControl<string>;

  private readonly access = inject(UserAccessManager);
  private readonly errors = inject(ErrorService);
  private readonly registration = inject(DeviceRegistrationService);
  private readonly router = inject(Router);
  private readonly settings = inject(TenantSettingsService);
  private readonly platform = inject(Config).korvane;
  private readonly text = injectText();

  constructor() {
    const { required, pattern, noWhiteSpaces } = ValidatorFunctions;
    // The pattern admits an empty string, which `required` deals with, and ignores case:
    // `Acme-Works.North` passes, `acme_works` does not.
    this.control = new KnControl(
      [
        required(this.text(SharedTermsTK.ValidatorValueRequired)),
        pattern(/^[a-z\d.-]*$/i, this.text(SharedTermsTK.ValidatorInvalidCharacters)),
        noWhiteSpaces(this.text(SharedTermsTK.ValidatorInvalidSpaces)),
      ],
      null,
      null,
      this.platform.tenant,
    );
    // Route parameters are not bound yet in the constructor, hence the effect. Without a tenant in
    // the address the initial value of the control stays.
    effect(() => this.tenant() && this.control.setValue(this.tenant()?.toLowerCase()));
    // Such a build has nothing to ask for, so a visit to this address is led back to the options.
    if (this.platform.isTenantFixed) void this.router.navigate(signInRoutes.options());
  }

  protected async setTenant(): Promise<void> {
    // Removes the error of the previous attempt before the new one starts.
    this.access.showError(null);
    // The keyboards of phones put a blank after each word.
    this.control.setValue(this.control.value?.trim());
    // Follows the trimming, so that a blank at the end is not judged as part of the name.
    this.control.setSubmitted();
    // The check of `busy` keeps a second submit from starting another round while the first is
    // under way.
    if (this.control.invalid || this.busy()) return;
    this.busy.set(true);
    try {
      // The steps run in this order, and a failure in one skips the rest: no device is registered
      // for a tenant that can't be loaded. The value can't be missing here, since `required` has
      // passed.
      await this.settings.setTenant(this.control.value!);
      await this.registration.register();
      await this.router.navigate(signInRoutes.options({ projectId: this.projectId() }));
    } catch (failure) {
      this.access.showError(this.explain(failure));
    } finally {
      // Runs after success and failure alike; otherwise a failed attempt would leave the button
      // disabled.
      this.busy.set(false);
    }
  }

  /** Each company has an address of its own: one that nobody has looks like a missing network. */
  private explain(failure: unknown): KnError {
    // Only a failure to reach the server while the device is online is ambiguous. Offline, or when
    // the server did answer, for instance with 404, the original error says more.
    const isUnclear = this.errors.isOutOfReach(failure) && PageLife.hasNetwork;
    return isUnclear ? new KnError(this.text(VeldraTK.CompanyOutOfReachMessage)) : ensureKnError(failure);
  }
}
