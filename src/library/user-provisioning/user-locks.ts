/** What the outside identity providers of a user manage, and nobody else may change. */
export interface UserLockConfig {
  fields: string[];
  roles: string[];
  claimTypes: string[];
  /** Identifiers. */
  units: string[];
  systemRoles?: string[];
}
