/*
 * Adapts the general update form to users who edit themselves. It lets that form build the group
 * and read the changes, then removes or disables what one may not set for oneself and adds the old
 * password. That control is demanded and sent only together with a new password.
 */
import { Service, inject } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserInfo } from '@sdk';
import { RecordChanges } from '../record-changes';
import { MeUpdateContext } from '../user-form-context';
import { UserInfoControlKey } from '../user-keys';
import { EditedUser, UserFormControl } from './user-form-control';
import { UserUpdateFormControl } from './user-update-form-control';

const { OldPassword, Password } = UserInfoControlKey;

/** The signed-in user's own record. */
@Service()
export class MeUpdateFormControl extends UserFormControl {
  private readonly update = inject(UserUpdateFormControl);

  buildRoot(edited: EditedUser): KnControlGroup {
    const group = this.update.buildRoot(edited, MeUpdateContext);
    const { Username, IsMfaOptional, ChangePasswordOnNextLogin, VirtualMfaCode } = UserInfoControlKey;
    for (const key of [Username, IsMfaOptional]) group.get(key)?.disable();
    for (const key of [ChangePasswordOnNextLogin, VirtualMfaCode]) group.removeControl(key);
    // Nobody could fill it where there is no new password to enter beside it.
    const password = group.get(Password);
    if (password?.enabled) {
      this.factory.addControls(group, { [OldPassword]: this.createOldPassword(edited, password) });
    }
    return group;
  }

  readChanges(group: KnControlGroup, user: UserInfo): RecordChanges {
    const changes = this.update.readChanges(group, user);
    // The old password is no part of the stored record, so it is taken straight from its control,
    // and only when a new one was entered.
    return changes[Password] ? { ...changes, [OldPassword]: group.get(OldPassword)?.value } : changes;
  }

  /** Whoever has typed no new password needs no old one. */
  private createOldPassword(edited: EditedUser, password: AbstractControl): KnControl<string> | undefined {
    const control = this.factory.createOldPasswordControl({ context: MeUpdateContext, ...edited });
    const rule = control?.validator;
    // Where no rule demands the old password, the control stays as the factory made it.
    if (!rule) return control;
    // The password is read at each validation, not once, so the rule switches on and off as it is
    // typed or cleared.
    control.setValidators((old) => (password.value ? rule(old) : null));
    // Angular doesn't validate a control again because its sibling changed, so the tie has to be
    // made here.
    control.addDependencies([password]);
    // The control may still carry the error of the bare rule; this judges it anew with the
    // condition.
    control.updateValueAndValidity();
    return control;
  }
}
