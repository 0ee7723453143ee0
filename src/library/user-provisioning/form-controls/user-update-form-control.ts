import { Service, inject } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserInfo } from '@sdk';
import { isChanged, nullIfEmpty } from '../changed-values';
import { ClaimEditorController } from '../claim-editor-controller';
import { MeUpdateContext, UserUpdateContext } from '../user-form-context';
import { LockedControlKey, UserControlKey, UserInfoControlKey } from '../user-keys';
import { EditedUser, UserFormControl } from './user-form-control';

const { Claims, OldPassword, Password } = UserInfoControlKey;

const keys: UserControlKey[] = [
  UserInfoControlKey.Id,
  UserInfoControlKey.Username,
  UserInfoControlKey.FirstName,
  UserInfoControlKey.LastName,
  UserInfoControlKey.Email,
  UserInfoControlKey.Phone,
  UserInfoControlKey.IsExternal,
  UserInfoControlKey.IsActive,
  UserInfoControlKey.IsMfaEnabled,
  UserInfoControlKey.IsMfaOptional,
  UserInfoControlKey.VirtualMfaCode,
  UserInfoControlKey.LastActivationReason,
  UserInfoControlKey.LastActivationChangedBy,
  UserInfoControlKey.LastActivationChangedAt,
  UserInfoControlKey.HasPassword,
  UserInfoControlKey.Units,
  UserInfoControlKey.UnitPaths,
  UserInfoControlKey.Roles,
  UserInfoControlKey.SystemRoles,
  UserInfoControlKey.Manager,
  Claims,
  LockedControlKey.LockedClaims,
  LockedControlKey.LockedRoles,
  LockedControlKey.LockedSystemRoles,
  LockedControlKey.LockedUnits,
];

/** Of an external user these are the identity provider's. */
const internalKeys = [UserInfoControlKey.Company, Password, UserInfoControlKey.ChangePasswordOnNextLogin];

/** A stored user. */
@Service()
export class UserUpdateFormControl extends UserFormControl {
  readonly name = 'UserUpdateFormControl';
  readonly usages = [UserUpdateContext, MeUpdateContext];

  private readonly claims = inject(ClaimEditorController);

  buildRoot(edited: EditedUser): KnControlGroup {
    const shown = edited.user.isExternal ? keys : [...keys, ...internalKeys];
    return this.createRoot(shown, { ...edited, data: { ...edited.user } });
  }

  /**
   * The platform puts the record in the place of the stored one: all that was not changed here goes back to the
   * letter, also what the form does not hold.
   */
  toDataModel(group: KnControlGroup, user: UserInfo): UserInfo & { password?: string } {
    const changes = Object.keys(group.controls)
      .filter((key) => ![Claims, OldPassword, Password].includes(key as UserInfoControlKey))
      .filter((key) => isChanged(group.controls[key], user[key as keyof UserInfo]))
      .map((key) => [key, nullIfEmpty(this.factory.getModelValue(group, key as UserControlKey))]);
    const password = group.get(Password);
    return {
      ...user,
      ...(Object.fromEntries(changes) as Partial<UserInfo>),
      ...this.readClaims(group, user),
      ...(password?.enabled && password.value && { password: password.value as string }),
    };
  }

  private readClaims(group: KnControlGroup, { claims: loaded }: UserInfo): Pick<UserInfo, 'claims'> {
    const claims = this.claims.applyChanges(loaded, group.get(Claims));
    return claims === loaded ? {} : { claims };
  }
}
