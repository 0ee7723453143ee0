/*
 * Builds the form for creating a single user and reads it back as a record. One key list serves
 * both directions, so a field added to it is requested from the factory and read out again.
 * Reading goes through the base class, which leaves out fields whose value is undefined, and
 * defaults then fill those gaps.
 */
import { Service } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserAddContext } from '../user-form-context';
import { UserInfoControlKey } from '../user-keys';
import { UserLockConfig } from '../user-locks';
import { NewUser } from './new-user-record';
import { UserFormControl } from './user-form-control';

const keys = [
  UserInfoControlKey.Username,
  UserInfoControlKey.FirstName,
  UserInfoControlKey.LastName,
  UserInfoControlKey.Email,
  UserInfoControlKey.Phone,
  UserInfoControlKey.Password,
  UserInfoControlKey.IsActive,
  UserInfoControlKey.ChangePasswordOnNextLogin,
  UserInfoControlKey.Roles,
  UserInfoControlKey.SystemRoles,
  UserInfoControlKey.Manager,
  UserInfoControlKey.Units,
  UserInfoControlKey.Company,
  UserInfoControlKey.Claims,
  UserInfoControlKey.IsMfaOptional,
];

/** One new user with everything. */
@Service()
export class UserAddFormControl extends UserFormControl {
  buildRoot(isActive: boolean, lockedConfig?: UserLockConfig): KnControlGroup {
    const group = this.factory.createControlTree({
      context: UserAddContext,
      keys,
      data: { isActive },
      lockedConfig,
    });
    const [email, username] = [group.get('email'), group.get('username')];
    // The link needs both controls, and the lookup can give null for either.
    if (email && username) this.factory.emailControlAutofillUsernameControl(email, username);
    return group;
  }

  toDataModel(group: KnControlGroup): NewUser {
    const missing = {
      username: '',
      firstName: '',
      lastName: '',
      password: '',
      changePasswordOnNextLogin: false,
    };
    // Form values are spread last and win over the defaults. Without a changePasswordOnNextLogin
    // value, for example, the record still carries false.
    return { ...missing, ...this.read(group, keys) };
  }
}
