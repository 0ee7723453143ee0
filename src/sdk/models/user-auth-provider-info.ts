import { AuthProvider } from '../api/account-enums';

/** What an outside identity provider manages of a user, and nobody else may change. */
export interface UserAuthProviderInfo {
  type: AuthProvider;
  tenant?: string;
  lockedFields?: string[];
  lockedRoles?: string[];
  /** Claim types. */
  lockedClaims?: string[];
  lockedUnits?: string[];
  lockedStatus?: boolean;
}
