/*
 * Builds the forms in which several users are entered as rows beside fields that apply to all of
 * them, and flattens each form into one record per row. The shared fields are read once and then
 * spread into every row. They come last, so they win over a row's value of the same name.
 */
import { Service } from '@angular/core';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserAddContext, UserInviteContext } from '../user-form-context';
import { UserInfoControlKey, UserInputControlKey } from '../user-keys';
import { NewUser } from './new-user-record';
import { UserFormControl } from './user-form-control';

const { ChangePasswordOnNextLogin, Claims, Company, Roles, Units } = UserInfoControlKey;
const { Users } = UserInputControlKey;
const sharedKeys = [Company, Units, Roles, Claims];

/** Several new users, with what is entered once for all of them. */
@Service()
export class UsersAddFormControl extends UserFormControl {
  buildRoot(data: NewUser = {}): KnControlGroup {
    const keys = [Users, ChangePasswordOnNextLogin, ...sharedKeys];
    return this.factory.createControlTree({ context: UserAddContext, keys, data });
  }

  toDataModel(group: KnControlGroup): NewUser[] {
    const shared = this.read(group, [ChangePasswordOnNextLogin, ...sharedKeys]);
    // The false in the middle overrides a flag from the row, and a shared value overrides that
    // false in turn. The flag is therefore never undefined.
    return rowsOf(group).map((row) => ({ ...row, changePasswordOnNextLogin: false, ...shared }));
  }
}

/** Several invitations, with what is entered once for all of them. */
@Service()
export class UsersInviteFormControl extends UserFormControl {
  buildRoot(data: NewUser = {}): KnControlGroup {
    const keys = [Users, ...sharedKeys];
    return this.factory.createControlTree({ context: UserInviteContext, keys, data });
  }

  toDataModel(group: KnControlGroup): NewUser[] {
    const shared = this.read(group, sharedKeys);
    // The spread is shallow: all records share the same role, unit and claim lists, so changing
    // one list in place would change it for every user.
    return rowsOf(group).map((row) => ({ ...row, ...shared }));
  }
}

/**
 * A form without a control for the rows gives an empty list, not an error.
 */
function rowsOf(group: KnControlGroup): NewUser[] {
  return (group.get(Users) as KnControlArray | null)?.getRawValue() ?? [];
}
