/*
 * Builds the form of a stored user and reduces it to what differs from that user's record. The
 * same record must go into both steps, because the second compares each control with the property
 * of the same name. Claims and the password take paths of their own. Of the other fields, lists
 * are sent as differences and the rest as plain values.
 */
import { Service, inject } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserInfo } from '@sdk';
import { ClaimEditorController } from '../claim-editor-controller';
import { ListChange, RecordChanges, isChanged, nullIfEmpty } from '../record-changes';
import { UserUpdateContext } from '../user-form-context';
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
  private readonly claims = inject(ClaimEditorController);

  buildRoot(edited: EditedUser, context = UserUpdateContext): KnControlGroup {
    // For an external user the company and password fields are not even requested from the
    // factory, so the form has nothing to report for them.
    const shown = edited.user.isExternal ? keys : [...keys, ...internalKeys];
    // The spread hands over the user, the locks and the provider details under their own names.
    // The form gets a shallow copy as its data, not the record object itself.
    return this.factory.createControlTree({ context, keys: shown, ...edited, data: { ...edited.user } });
  }

  /** `user` is the record that the group was built from. */
  readChanges(group: KnControlGroup, user: UserInfo): RecordChanges {
    // Three keys skip the general comparison: claims have their own reader, a new password is
    // taken without comparing, and the old password never enters the changes.
    const changes = Object.keys(group.controls)
      .filter((key) => ![Claims, OldPassword, Password].includes(key as UserInfoControlKey))
      .filter((key) => isChanged(group.controls[key], user[key as keyof UserInfo]))
      .map((key) => [key, this.readChange(group, key as UserControlKey, user[key as keyof UserInfo])]);
    const claims = this.claims.readChange(user.claims, group.get(Claims));
    const password = group.get(Password);
    // Spreading a falsy value adds nothing, so unchanged claims and a disabled or empty password
    // leave no key behind.
    return {
      ...(Object.fromEntries(changes) as RecordChanges),
      ...(claims && { claims }),
      ...(password?.enabled && password.value && { password: password.value as string }),
    };
  }

  private readChange(group: KnControlGroup, key: UserControlKey, before: unknown): unknown {
    const value = nullIfEmpty(this.factory.getModelValue(group, key));
    // The new value decides the form of the change, not the stored one. With nothing stored before
    // and ['Staff'] now, the comparison runs from [] to ['Staff'].
    return Array.isArray(value) ? ListChange.between((before ?? []) as unknown[], value) : value;
  }
}
