import type { User } from '../content/shapes.ts';
import type { State } from '../state.ts';
import { lockedFields } from './locks.ts';

/** A user as the platform sends it: without the password, with the paths of its units and what is locked. */
export function toUserInfo(user: User, state: State) {
  const { password, mfaSecret, authProviders, ...info } = user;
  const { roles, claims, units = [], isExternal, manager } = info;
  const locked = lockedFields(user);
  return {
    ...info,
    // In the platform these are sets.
    roles: roles.toSorted(),
    claims: claims.toSorted((a, b) => `${a.type} ${a.value}`.localeCompare(`${b.type} ${b.value}`, 'en')),
    units: units.toSorted(),
    unitPaths: units.map((unit) => state.unit(unit).path),
    manager: manager && toManager(manager.id, state),
    hasPassword: Boolean(password) && !isExternal,
    isMfaEnabled: Boolean(mfaSecret),
    virtualMfaCode: mfaSecret ?? null,
    ...(isExternal && {
      lockedRoles: roles.filter((role) => locked.includes(`roles.${role}`)),
      lockedClaims: claims.filter(({ type }) => locked.includes(`claims.${type}`)),
      lockedUnits: units.filter((unit) => locked.includes(`units.${unit}`)),
    }),
  };
}

function toManager(id: string, { content }: State): object | undefined {
  const found = content.users.find((user) => user.id === id);
  if (!found) return undefined;
  const { username, firstName, lastName, email, phone } = found;
  return { id, username, firstName, lastName, email, phone };
}

/** What the conditions of permissions are tested on. */
export function toTarget(user: User, state: State): object {
  return { ...toUserInfo(user, state), status: statusOf(user) };
}

/** Who was never given a reason was never active. */
export function statusOf({ isActive, lastActivationReason }: User): 'Active' | 'Pending' | 'Inactive' {
  if (isActive) return 'Active';
  return lastActivationReason ? 'Inactive' : 'Pending';
}
