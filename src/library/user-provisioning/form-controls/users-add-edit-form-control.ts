/*
 * Builds the form for one user out of a batch, either to add or to invite, and turns it back into
 * a complete record. The action picks the context and the key list, and it also decides which
 * flags the record must carry, so building and reading need the same action. Claims are merged
 * separately, because the form may not have a control for each claim the user already holds.
 */
import { Service } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { PermissionAction } from '@sdk';
import { NewUserAction, toNewUserContext } from '../user-form-context';
import { UserInfoControlKey } from '../user-keys';
import { NewUser } from './new-user-record';
import { UserFormControl } from './user-form-control';

const commonKeys = [
  UserInfoControlKey.Username,
  UserInfoControlKey.Email,
  UserInfoControlKey.FirstName,
  UserInfoControlKey.LastName,
  UserInfoControlKey.Phone,
  UserInfoControlKey.Roles,
  UserInfoControlKey.Claims,
  UserInfoControlKey.Units,
  UserInfoControlKey.Company,
];

const addKeys = [
  ...commonKeys,
  UserInfoControlKey.Password,
  UserInfoControlKey.ChangePasswordOnNextLogin,
  UserInfoControlKey.SystemRoles,
  UserInfoControlKey.Manager,
  UserInfoControlKey.IsActive,
  UserInfoControlKey.IsMfaOptional,
];

const inviteKeys = [...commonKeys, UserInfoControlKey.CanChangeUsername];

/**
 * Any action other than Add gets the invitation fields.
 */
const keysOf = (action: NewUserAction) => (action === PermissionAction.Add ? addKeys : inviteKeys);

/** One of many new users, with what they all were given and what only this one has. */
@Service()
export class UsersAddEditFormControl extends UserFormControl {
  buildRoot(action: NewUserAction, user: NewUser): KnControlGroup {
    const context = toNewUserContext(action);
    return this.factory.createControlTree({ context, keys: keysOf(action), user, data: user });
  }

  /** With the record that the group was built from, claims stay whose types have no input. */
  toDataModel(action: NewUserAction, group: KnControlGroup, user?: NewUser): NewUser {
    // Requires a claims group in the form; destructuring null would throw.
    const { controls } = group.get(UserInfoControlKey.Claims) as KnControlGroup;
    // A claim is carried over only if no control has its type. With stored claims region and badge
    // and a control for region alone, region comes from the form and badge from the record.
    const others = user?.claims?.filter(({ type }) => !Object.hasOwn(controls, type)) ?? [];
    const { claims = [], ...record } = this.readRecord(action, group);
    return { ...record, claims: [...claims, ...others] };
  }

  private readRecord(action: NewUserAction, group: KnControlGroup): NewUser {
    const names = { username: '', email: '', firstName: '', lastName: '' };
    const record: NewUser = { ...names, ...this.read(group, keysOf(action)) };
    // The flags are forced to booleans, so the record has them even when the form gave no value.
    return action === PermissionAction.Add
      ? {
          ...record,
          password: record.password ?? '',
          changePasswordOnNextLogin: !!record.changePasswordOnNextLogin,
        }
      : { ...record, canChangeUsername: !!record.canChangeUsername };
  }
}
