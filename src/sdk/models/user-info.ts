/*
 * Describes a user account: identity, roles and claims, place in company and hierarchy, activation
 * and sign-in. Only the identifier and username are required. Several fields, such as the email or
 * the manager, may be null as well as absent, so a test for undefined alone doesn't catch every
 * missing value.
 */
import { UserStatus } from '../api/account-enums';
import { Claim } from '../values/claim';
import { HierarchyPaths } from '../values/hierarchy';
import { Manager } from '../values/people';
import { Company } from './company';

export interface UserInfo {
  id: string;
  username: string;
  firstName?: string | null;
  lastName?: string | null;
  email?: string | null;
  phone?: string | null;

  roles?: string[];
  systemRoles?: string[];
  claims?: Claim[];
  company?: Company | null;
  units?: string[];
  unitPaths?: HierarchyPaths;
  manager?: Manager | null;

  status?: UserStatus;
  isActive?: boolean;
  lastActivationReason?: string | null;
  lastActivationChangedAt?: string;
  lastActivationChangedBy?: string;

  /** Managed by an outside identity provider. */
  isExternal?: boolean;
  canChangeUsername?: boolean;
  hasPassword?: boolean;
  changePasswordOnNextLogin?: boolean;
  isMfaEnabled?: boolean;
  isMfaOptional?: boolean;
  /** Filled while an authenticator is set up; null resets it. */
  virtualMfaCode?: string | null;

  createdAt?: string;
  lastModifiedAt?: string;
}
