/** The members of a user record; each is also the name of the control that edits it. */
export enum UserInfoControlKey {
  Id = 'id',
  Username = 'username',
  FirstName = 'firstName',
  LastName = 'lastName',
  Email = 'email',
  Phone = 'phone',
  HasPassword = 'hasPassword',
  Password = 'password',
  ChangePasswordOnNextLogin = 'changePasswordOnNextLogin',
  IsExternal = 'isExternal',
  IsActive = 'isActive',
  IsMfaEnabled = 'isMfaEnabled',
  IsMfaOptional = 'isMfaOptional',
  /** Can be the secret of the user's authenticator: it is never shown, logged or stored. */
  VirtualMfaCode = 'virtualMfaCode',
  LastActivationChangedAt = 'lastActivationChangedAt',
  LastActivationChangedBy = 'lastActivationChangedBy',
  LastActivationReason = 'lastActivationReason',
  Roles = 'roles',
  SystemRoles = 'systemRoles',
  Claims = 'claims',
  Company = 'company',
  UnitPaths = 'unitPaths',
  Units = 'units',
  Manager = 'manager',
  OldPassword = 'oldPassword',
  CanChangeUsername = 'canChangeUsername',
}

/** What forms for several users hold besides. */
export enum UserInputControlKey {
  Users = 'users',
  File = 'file',
}

/** What an outside identity provider has given to a user, beside the lists that can be edited. */
export enum LockedControlKey {
  LockedRoles = 'lockedRoles',
  LockedSystemRoles = 'lockedSystemRoles',
  LockedClaims = 'lockedClaims',
  LockedUnits = 'lockedUnits',
}

export type UserControlKey = UserInfoControlKey | UserInputControlKey | LockedControlKey;

/** With a claim's type behind it, the name of that claim in permissions and locks. */
export const ClaimsFieldPrefix = 'claims.';
/** With a role's name behind it, the name of that role in permissions and locks. */
export const RolesFieldPrefix = 'roles.';

export const ReadOnlyUserFields: readonly string[] = [
  UserInfoControlKey.Id,
  UserInfoControlKey.LastActivationChangedBy,
  UserInfoControlKey.LastActivationChangedAt,
  UserInfoControlKey.UnitPaths,
  UserInfoControlKey.IsExternal,
  UserInfoControlKey.HasPassword,
  UserInfoControlKey.IsMfaEnabled,
];

/** Whoever may see whether a user is active may also see why. */
export const ActivationDetailFields: readonly string[] = [
  UserInfoControlKey.LastActivationReason,
  UserInfoControlKey.LastActivationChangedBy,
  UserInfoControlKey.LastActivationChangedAt,
];

/** What permissions can give or deny by name; the rest of a record comes with the record. */
export const PermissionGatedUserFields: readonly string[] = [
  UserInfoControlKey.Username,
  UserInfoControlKey.FirstName,
  UserInfoControlKey.LastName,
  UserInfoControlKey.Email,
  UserInfoControlKey.Phone,
  UserInfoControlKey.Password,
  UserInfoControlKey.Manager,
  UserInfoControlKey.Company,
  UserInfoControlKey.IsMfaOptional,
  UserInfoControlKey.VirtualMfaCode,
  UserInfoControlKey.Units,
  UserInfoControlKey.Roles,
  UserInfoControlKey.Claims,
  UserInfoControlKey.IsActive,
  ...ActivationDetailFields,
];
