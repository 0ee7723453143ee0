/*
 * Holds, by action, which fields of users and companies must be filled in, for forms and for
 * checks of what somebody may do.
 */
import { CompanyControlKey } from '@library/user-provisioning/company-keys';
import { UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { PermissionAction } from '@sdk';

/**
 * Partial: a lookup for an action without an entry, such as Update among the user fields, gives
 * undefined.
 */
type RequiredFields = Partial<Record<PermissionAction, readonly string[]>>;

const { Email, FirstName, LastName, OldPassword, Password, Roles, Username } = UserInfoControlKey;

/** What the platform demands of users besides what the tenant demands. */
export const RequiredUserFields: RequiredFields = {
  [PermissionAction.Add]: [FirstName, LastName, Username, Password],
  [PermissionAction.Invite]: [FirstName, LastName, Email, Roles],
};

/** Where one changes the own record. */
export const RequiredMeFields: readonly string[] = [OldPassword];

/**
 * A key added to CompanyControlKey becomes required here too, for adding and for updating.
 */
const companyFields = Object.values(CompanyControlKey);

export const RequiredCompanyFields: RequiredFields = {
  [PermissionAction.Add]: companyFields,
  [PermissionAction.Update]: companyFields,
};
