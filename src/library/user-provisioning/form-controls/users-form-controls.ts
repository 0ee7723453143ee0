import { Service } from '@angular/core';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserAddContext, UserInviteContext } from '../user-form-context';
import { UserInfoControlKey, UserInputControlKey } from '../user-keys';
import { NewUser } from './new-user-record';
import { UserFormControl } from './user-form-control';

const { ChangePasswordOnNextLogin, Claims, Company, IsActive, Roles, Units } = UserInfoControlKey;
const { Users } = UserInputControlKey;
const sharedKeys = [Company, Units, Roles, Claims];

/** Several new users, with what is entered once for all of them. */
@Service()
export class UsersAddFormControl extends UserFormControl {
  readonly name = 'UsersAddFormControl';
  readonly usages = [UserAddContext];

  buildRoot(data: NewUser = {}): KnControlGroup {
    return this.createRoot([Users, ChangePasswordOnNextLogin, ...sharedKeys, IsActive], { data });
  }

  toDataModel(group: KnControlGroup): NewUser[] {
    const shared = this.read(group, [ChangePasswordOnNextLogin, ...sharedKeys, IsActive]);
    return rowsOf(group).map((row) => ({ ...row, changePasswordOnNextLogin: false, ...shared }));
  }
}

/** Several invitations, with what is entered once for all of them. */
@Service()
export class UsersInviteFormControl extends UserFormControl {
  readonly name = 'UsersInviteFormControl';
  readonly usages = [UserInviteContext];

  buildRoot(data: NewUser = {}): KnControlGroup {
    return this.createRoot([Users, ...sharedKeys], { data });
  }

  toDataModel(group: KnControlGroup): NewUser[] {
    const shared = this.read(group, sharedKeys);
    return rowsOf(group).map((row) => ({ ...row, ...shared }));
  }
}

function rowsOf(group: KnControlGroup): NewUser[] {
  return (group.get(Users) as KnControlArray | null)?.getRawValue() ?? [];
}
