import { Service, inject } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { Claim, UserInfo } from '@sdk';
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
  private readonly patterns = new PatternUtil();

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
      .filter((key) => this.isChanged(group, key, user[key as keyof UserInfo]))
      .map((key) => [key, nullIfEmpty(this.factory.getModelValue(group, key as UserControlKey))]);
    const password = group.get(Password);
    return {
      ...user,
      ...(Object.fromEntries(changes) as Partial<UserInfo>),
      ...this.readClaims(group, user.claims),
      ...(password?.enabled && password.value && { password: password.value as string }),
    };
  }

  /** The input of a type may show only a part of its values: they all stay until it is changed. */
  private readClaims(group: KnControlGroup, loaded: Claim[] = []): Pick<UserInfo, 'claims'> {
    const claims = group.get(Claims);
    if (!(claims instanceof KnControlGroup) || claims.disabled) return {};
    const before = this.claims.toClaimsRecord(loaded);
    const types = Object.keys(claims.controls).filter((type) => this.isChanged(claims, type, before[type]));
    if (!types.length) return {};
    const kept = loaded.filter(({ type }) => !types.includes(type));
    const changed = types.map((type) => [type, nullIfEmpty(claims.controls[type].value)]);
    return { claims: [...kept, ...this.claims.toClaimsArray(Object.fromEntries(changed))] };
  }

  private isChanged({ controls }: KnControlGroup, key: string, before: unknown): boolean {
    const { enabled, value } = controls[key];
    return enabled && !this.patterns.isEqual(toComparable(before), toComparable(value));
  }
}

const nullIfEmpty = (value: unknown) => (value === '' ? null : (value ?? null));

/** The order of roles and units says nothing. */
function toComparable(value: unknown): unknown {
  if (!Array.isArray(value)) return nullIfEmpty(value);
  return value.length ? value.toSorted() : null;
}
