import type { FieldTest } from '../permissions.ts';

/** What field lists speak of. Whoever may see or change a record at all may do so with the rest of it. */
const listedFields = [
  ...['username', 'firstName', 'lastName', 'email', 'phone', 'password', 'company', 'manager', 'units'],
  ...['isActive', 'lastActivationReason', 'isMfaOptional', 'virtualMfaCode', 'roles', 'claims'],
];

/** Lists may name roles and units as a whole or one by one, but claims only by their types. */
export function isGranted(field: string, isListed: FieldTest): boolean {
  const [kind] = field.split('.');
  if (kind !== 'claims' && isListed(kind)) return true;
  return !listedFields.includes(kind) || isListed(field);
}

const nameOfRole = (role: string) => `roles.${role}`;
const nameOfClaim = ({ type }: { type: string }) => `claims.${type}`;

/** Lists whose entries show one by one. */
const entryNames: Record<string, (entry: never) => string> = {
  roles: nameOfRole,
  lockedRoles: nameOfRole,
  claims: nameOfClaim,
  lockedClaims: nameOfClaim,
};

/** These show, or don't, with another field. */
const leadingFields: Record<string, string> = {
  unitPaths: 'units',
  lockedUnits: 'units',
  lastActivationReason: 'isActive',
  lastActivationChangedAt: 'isActive',
  lastActivationChangedBy: 'isActive',
};

/** The user as far as the caller may see it. */
export function hideFields<T extends object>(user: T, isListed: FieldTest): Partial<T> {
  const seen = Object.entries(user).flatMap(([key, value]): [string, unknown][] => {
    const nameOf = entryNames[key];
    if (nameOf) return [[key, (value as never[]).filter((entry) => isGranted(nameOf(entry), isListed))]];
    return isGranted(leadingFields[key] ?? key, isListed) ? [[key, value]] : [];
  });
  return Object.fromEntries(seen) as Partial<T>;
}
