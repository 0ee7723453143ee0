import { Service, inject } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserInfo } from '@sdk';
import { MeUpdateContext } from '../user-form-context';
import { UserInfoControlKey } from '../user-keys';
import { EditedUser, UserFormControl } from './user-form-control';
import { UserUpdateFormControl } from './user-update-form-control';

const { OldPassword, Password } = UserInfoControlKey;

/** The signed-in user's own record. */
@Service()
export class MeUpdateFormControl extends UserFormControl {
  readonly name = 'MeUpdateFormControl';
  readonly usages = [MeUpdateContext];

  private readonly update = inject(UserUpdateFormControl);

  buildRoot(edited: EditedUser): KnControlGroup {
    this.context.guardUsage(this);
    const group = this.update.buildRoot(edited);
    const { Username, IsMfaOptional, ChangePasswordOnNextLogin, VirtualMfaCode } = UserInfoControlKey;
    for (const key of [Username, IsMfaOptional]) group.get(key)?.disable();
    for (const key of [ChangePasswordOnNextLogin, VirtualMfaCode]) group.removeControl(key);
    // Nobody could fill it where there is no new password to enter beside it.
    if (group.get(Password)?.enabled) {
      this.factory.addControls(group, { [OldPassword]: this.factory.createOldPasswordControl(edited) });
    }
    return group;
  }

  toDataModel(group: KnControlGroup, user: UserInfo): UserInfo & { password?: string; oldPassword?: string } {
    const record = this.update.toDataModel(group, user);
    return record.password ? { ...record, oldPassword: group.get(OldPassword)?.value as string } : record;
  }
}
