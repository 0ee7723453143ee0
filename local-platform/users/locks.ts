import type { User } from '../content/shapes.ts';

/** What outside identity providers manage of a user, single entries as in "roles.Inspector". */
export function lockedFields({ isExternal, authProviders = [] }: User): string[] {
  const locked = authProviders.flatMap((provider) => [
    ...(provider.lockedFields ?? []),
    ...(provider.lockedRoles ?? []).map((role) => `roles.${role}`),
    ...(provider.lockedClaims ?? []).map((type) => `claims.${type}`),
    ...(provider.lockedUnits ?? []).map((unit) => `units.${unit}`),
    ...(provider.lockedStatus ? ['isActive'] : []),
  ]);
  return isExternal ? ['password', ...locked] : [];
}
