/*
 * Keeps a group of inner controls for the old password, the new one and the flag to change it, in
 * step with one outer control that holds them as a single object. `ngOnInit` builds the group from
 * the configuration, and everything else relies on that having happened. `handOut` carries entries
 * outwards and `takeIn` carries written values inwards; both compare first, so that a change
 * doesn't run in circles. Effects pass on the disabled and submitted states.
 */
import { Component, OnInit, effect, inject, input, output } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { KnFormBuilder } from '@library/controls/kn-form-builder';
import { ClipboardService } from '@library/kit/clipboard/clipboard-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { TranslatePipe } from '@ngx-translate/core';
import { Checkbox } from '../checkbox/checkbox';
import { PasswordIndicator } from '../password-indicator/password-indicator';
import { breachWarning } from '../password/breach-warning';
import { Password } from '../password/password';
import { maxPasswordLength, minPasswordLength } from '../password/password-length';
import { PasswordService } from '../password/password-service';
import { CreatePasswordConfig, CreatePasswordValue } from './create-password-config';

const { compose, custom, isEmpty, maxLength, minLength, required } = ValidatorFunctions;

/** A small form for a new password. Whether it is complete is told by `groupControl`, not by its control. */
@Component({
  selector: 'kn-create-password',
  imports: [Checkbox, Icon, Message, Password, PasswordIndicator, TranslatePipe],
  templateUrl: './create-password.html',
  styles: ':host { display: grid; gap: 1rem; }',
  providers: [provideValueAccessor(() => CreatePassword)],
})
export class CreatePassword extends KnControlValueAccessor<CreatePasswordValue> implements OnInit {
  /** Read once, at the start. */
  readonly config = input<CreatePasswordConfig>({});
  /** Shows what is wrong also in fields that were never visited. */
  readonly submitted = input<boolean | null>();

  override readonly valueChange = output<CreatePasswordValue | undefined>();

  /**
   * Not there before `ngOnInit`, so neither the constructor nor a field initializer may read it
   * directly.
   */
  groupControl!: KnControlGroup;
  passwordControl!: KnControl<string>;
  oldPasswordControl?: KnControl<string>;
  protected changeFlagControl?: KnControl<boolean>;

  protected readonly passwords = inject(PasswordService);
  protected readonly clipboard = inject(ClipboardService);
  private readonly builder = inject(KnFormBuilder);
  private readonly text = injectText();

  /**
   * Takes a function, as the control doesn't exist yet when this field is set.
   */
  protected readonly pwned = breachWarning(() => this.passwordControl);
  protected readonly keys = { ...SharedTermsTK, ...CommonTK };

  constructor() {
    super();
    // Runs again with each new outer value, also with those that `handOut` has just written; these
    // equal what is entered and change nothing.
    effect(() => this.takeIn(this.value));
    effect(() => {
      // Silent in both directions: switching a group on or off would otherwise emit its value, and
      // `handOut` would take that for an entry of the user.
      if (this.disabled === this.groupControl.disabled) return;
      if (this.disabled) this.groupControl.disable({ emitEvent: false });
      else this.groupControl.enable({ emitEvent: false });
    });
    effect(() => {
      const submitted = this.submitted();
      // Null and undefined leave the fields as they are; only a plain true or false is passed on.
      if (typeof submitted !== 'boolean') return;
      this.passwordControl.setSubmitted(submitted);
      this.oldPasswordControl?.setSubmitted(submitted);
    });
  }

  ngOnInit(): void {
    this.buildControls(this.value ?? {});
    // Subscribed after building, so the first values aren't reported as changes.
    this.subscriptions.add(this.groupControl.valueChanges.subscribe(() => this.handOut()));
  }

  private buildControls(value: CreatePasswordValue): void {
    const { isRequired, showOldPassword, showChangePasswordOnNextLogin } = this.config();
    const rules = [
      minLength(minPasswordLength, this.text(CommonTK.CreatePasswordErrorMinLength12)),
      maxLength(maxPasswordLength, this.text(CommonTK.CreatePasswordErrorMaxLength256)),
    ];
    const isMissing = this.text(SharedTermsTK.ValidatorValueRequired);
    if (isRequired) rules.push(required(isMissing));
    const password = this.builder.control(value.password, compose(rules));
    // The keys must be named like the members of `CreatePasswordValue`, because `takeIn` patches
    // the group with such an object.
    const controls: Record<string, KnControl> = { password };
    if (showOldPassword) {
      // Fails only if a password is required, a new one is entered and the old one is empty. As
      // the outcome hangs on the new password too, that control is named in `deps`, so its changes
      // have this rule checked again.
      const rule = custom((old) => !isRequired || !isEmpty(old) || isEmpty(password.value), isMissing);
      controls['oldPassword'] = this.builder.control(value.oldPassword, rule, null, { deps: [password] });
    }
    if (showChangePasswordOnNextLogin) {
      controls['changePasswordOnNextLogin'] = this.builder.control(value.changePasswordOnNextLogin);
    }
    this.groupControl = this.builder.group(controls);
    this.passwordControl = password;
    this.oldPasswordControl = controls['oldPassword'];
    this.changeFlagControl = controls['changePasswordOnNextLogin'];
  }

  /**
   * Always has all three members; one whose field isn't shown is undefined.
   */
  private entered(): CreatePasswordValue {
    return {
      oldPassword: this.oldPasswordControl?.value,
      password: this.passwordControl.value,
      changePasswordOnNextLogin: this.changeFlagControl?.value,
    };
  }

  private handOut(): void {
    const entered = this.entered();
    if (!this.patternUtil.isEqual(entered, this.control.value)) this.control.setValue(entered);
  }

  private takeIn(value: CreatePasswordValue | null | undefined): void {
    const entered = this.entered();
    if (value) {
      // Patching touches only the members that the value has, so a field it doesn't mention keeps
      // its text.
      if (!this.patternUtil.isEqual(value, entered)) this.groupControl.patchValue(value);
    } else if (!isEmpty(entered)) {
      // Silent, because the outer control is already without a value. An emitted reset would reach
      // `handOut` and put an object of empty members in its place.
      this.groupControl.reset(undefined, { emitEvent: false });
    }
  }
}
