/*
 * Works out what identity providers control for an external user: readLocks() merges their locks
 * for the form, and describeProviders() lists each outside provider's share for reading. For a
 * user who is not external both come out empty.
 */
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { UserLockConfig } from '@library/user-provisioning/user-locks';
import { AuthProvider, UserAuthProviderInfo, UserInfo } from '@sdk';

const byName = RoleFunctions.stringsCaseInsensitiveLocalCompare;

/** What an outside identity provider has given to a user. */
export interface ProviderGifts {
  type: string;
  tenant?: string;
  roles: string[];
  claims: string[];
  units: string[];
}

/** What the identity providers of an external user manage. */
export function readLocks({ isExternal }: UserInfo, providers: UserAuthProviderInfo[]): UserLockConfig {
  // Providers without the given list add nothing. Duplicates stay: a role locked by two providers
  // appears twice.
  const collect = (key: 'lockedFields' | 'lockedRoles' | 'lockedClaims' | 'lockedUnits') =>
    isExternal ? providers.flatMap((provider) => provider[key] ?? []) : [];
  return {
    fields: collect('lockedFields'),
    roles: collect('lockedRoles').sort(byName),
    claimTypes: collect('lockedClaims'),
    units: collect('lockedUnits'),
  };
}

export function describeProviders(user: UserInfo, providers: UserAuthProviderInfo[]): ProviderGifts[] {
  // The platform's own identity provider is left out here, while readLocks() takes the locks of
  // all providers passed in.
  const outside = providers.filter(({ type }) => type !== AuthProvider.KorvaneIdentity);
  return user.isExternal ? outside.map((provider) => toGifts(user, provider)) : [];
}

function toGifts(user: UserInfo, provider: UserAuthProviderInfo): ProviderGifts {
  const { type, tenant, lockedRoles = [], lockedClaims = [], lockedUnits = [] } = provider;
  // A locked claim that the user lacks is still listed, with nothing after the colon.
  const valueOf = (type: string) => user.claims?.find((claim) => claim.type === type)?.value ?? '';
  // A path belongs to a unit when it ends there: for the unit North, a path Sales, North becomes
  // "Sales / North". A unit without such a path is dropped.
  const pathTo = (unit: string) => user.unitPaths?.find((path) => path.at(-1)?.id === unit);
  return {
    type,
    tenant,
    roles: lockedRoles.filter((role) => user.roles?.includes(role)).sort(byName),
    claims: lockedClaims.map((type) => `${type}: ${valueOf(type)}`),
    units: lockedUnits.flatMap(
      (unit) =>
        pathTo(unit)
          ?.map(({ label }) => label)
          .join(' / ') ?? [],
    ),
  };
}
