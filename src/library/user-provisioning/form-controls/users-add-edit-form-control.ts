import { Service, inject } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { PermissionAction } from '@sdk';
import { ClaimEditorController } from '../claim-editor-controller';
import { UserAddContext, UserInviteContext } from '../user-form-context';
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

/** One of many new users, with what they all were given and what only this one has. */
@Service()
export class UsersAddEditFormControl extends UserFormControl {
  readonly name = 'UsersAddEditFormControl';
  readonly usages = [UserInviteContext, UserAddContext];

  private readonly claims = inject(ClaimEditorController);

  buildRoot(user: NewUser): KnControlGroup {
    const keys = this.context.action === PermissionAction.Add ? addKeys : inviteKeys;
    return this.createRoot(keys, { user, data: user });
  }

  /** With the record that the group was built from, claims stay that the group cannot show. */
  toDataModel(group: KnControlGroup, user?: NewUser): NewUser {
    const record = this.readRecord(group);
    if (!user?.claims) return record;
    return { ...record, claims: this.claims.applyChanges(user.claims, group.get(UserInfoControlKey.Claims)) };
  }

  private readRecord(group: KnControlGroup): NewUser {
    const { action, type } = this.context;
    const names = { username: '', email: '', firstName: '', lastName: '' };
    switch (action) {
      case PermissionAction.Add: {
        const record: NewUser = { ...names, password: '', ...this.read(group, addKeys) };
        return { ...record, changePasswordOnNextLogin: !!record.changePasswordOnNextLogin };
      }
      case PermissionAction.Invite: {
        const record: NewUser = { ...names, ...this.read(group, inviteKeys) };
        return { ...record, canChangeUsername: !!record.canChangeUsername };
      }
      default:
        throw new Error(`UsersAddEditFormControl.toDataModel used with wrong context ${type}/${action}`);
    }
  }
}
