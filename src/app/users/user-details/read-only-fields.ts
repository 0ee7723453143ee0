import { KnControlGroup } from '@library/controls/kn-control-group';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { getDisabledControlKeys } from '@library/user-provisioning/user-control-factory';
import { ClaimsFieldPrefix, UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { UserLockConfig } from '@library/user-provisioning/user-locks';

const describable: string[] = [
  UserInfoControlKey.Username,
  UserInfoControlKey.FirstName,
  UserInfoControlKey.LastName,
  UserInfoControlKey.Email,
  UserInfoControlKey.Phone,
  UserInfoControlKey.Company,
  UserInfoControlKey.SystemRoles,
  UserInfoControlKey.IsExternal,
  UserInfoControlKey.Units,
  UserInfoControlKey.IsMfaEnabled,
];

/** What is described since it cannot be edited: the status, then fields; `except` has a place of its own, or none. */
export function listDescribedFields(group: KnControlGroup, except: readonly string[]): string[] {
  const disabled = getDisabledControlKeys(group, except);
  const fields = describable.filter((key) => disabled.includes(key));
  return ['status', ...fields.map((key) => (key === UserInfoControlKey.Company ? 'company.name' : key))];
}

/** Those that a provider has given stand beside its name. */
export function listDescribedClaims(claims: KnControlGroup, { claimTypes }: UserLockConfig): string[] {
  return getDisabledControlKeys(claims, claimTypes)
    .filter((type) => !ValidatorFunctions.isEmpty(claims.controls[type].value))
    .map((type) => `${ClaimsFieldPrefix}${type}`);
}

/** Whether there is a claim to see or to give. */
export function hasClaimsToShow({ controls }: KnControlGroup): boolean {
  return Object.values(controls).some(({ enabled, value }) => enabled || !ValidatorFunctions.isEmpty(value));
}
