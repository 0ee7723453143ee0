/*
 * Opens and closes the password fields within a user's form. The toggle drives it: each value it
 * emits runs open, which enables or disables the controls collected in editable. ngOnInit has to
 * fill that list before it sets the toggle, since the first emission already works on it. The
 * controls belong to the form that is passed in, and a field that form lacks is simply undefined
 * here.
 */
import { Component, OnInit, booleanAttribute, computed, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { PasswordAdvanced } from '@library/inputs/password-advanced/password-advanced';
import { PasswordIndicator } from '@library/inputs/password-indicator/password-indicator';
import { Password } from '@library/inputs/password/password';
import { Message } from '@library/kit/message/message';
import { TranslatePipe } from '@ngx-translate/core';
import { UserInfo, isInvited } from '@sdk';
import { UserProvisioningTK } from '../../dictionary';
import { UserInfoControlKey } from '../../user-keys';
import { RequiredMark } from '../required-mark';

const { ChangePasswordOnNextLogin, OldPassword } = UserInfoControlKey;

/** Gives a stored user a new password. The fields count only while they are open. */
@Component({
  selector: 'kn-password-change',
  imports: [Checkbox, Message, Password, PasswordAdvanced, PasswordIndicator, RequiredMark, TranslatePipe],
  templateUrl: './password-change.html',
  styles: `
    section {
      display: grid;
      gap: 1rem;
      margin-top: 0.5rem;
    }
  `,
})
export class PasswordChange implements OnInit {
  /** The form of the user. */
  readonly control = input.required<KnControlGroup>();
  /** As it is stored. */
  readonly user = input.required<UserInfo>();
  /** The fields are always open. */
  readonly hideToggle = input(false, { transform: booleanAttribute });

  protected readonly toggle = new KnControl<boolean>(null, null, null, false);
  protected readonly password = computed(() => this.find(UserInfoControlKey.Password));
  protected readonly oldPassword = computed(() => this.find(OldPassword));
  protected readonly changeOnNextLogin = computed(() => this.find(ChangePasswordOnNextLogin));
  protected readonly isPending = computed(() => isInvited(this.user()));
  protected readonly keys = { ...CommonTK, ...UserProvisioningTK };
  private editable: KnControl[] = [];

  constructor() {
    this.toggle.valueChanges.pipe(takeUntilDestroyed()).subscribe((isOpen) => this.open(!!isOpen));
  }

  ngOnInit(): void {
    const controls = [this.password(), this.oldPassword(), this.changeOnNextLogin()];
    // Taken once, while the controls still have the state they came with. Closing disables them,
    // so a later look at enabled would lose them, and a control that came disabled must never be
    // enabled by open.
    this.editable = controls.filter((control) => !!control?.enabled) as KnControl[];
    // Emits even when the value stays false, so open(false) runs at the start and disables the
    // fields.
    this.toggle.setValue(this.hideToggle());
  }

  protected get isOffered(): boolean {
    return this.editable.includes(this.password()!);
  }

  protected get isOpen(): boolean {
    this.toggle.revision();
    return !!this.toggle.value;
  }

  protected get hasPassword(): boolean {
    this.password()?.revision();
    return !!this.password()?.value;
  }

  protected isEditable(control: KnControl | undefined): control is KnControl {
    return !!control && this.editable.includes(control);
  }

  private open(isOpen: boolean): void {
    // Text typed into the password fields stays in their disabled controls, but the choice for the
    // next login returns to what is stored.
    if (!isOpen) this.changeOnNextLogin()?.setValue(this.user().changePasswordOnNextLogin);
    for (const control of this.editable) {
      if (isOpen) control.enable();
      else control.disable();
    }
  }

  private find(key: UserInfoControlKey): KnControl | undefined {
    // The group answers null for a control it does not have; undefined suits the optional chaining
    // of the callers.
    return (this.control().get(key) as KnControl | null) ?? undefined;
  }
}
