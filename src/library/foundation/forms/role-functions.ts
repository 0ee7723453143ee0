import { FieldType } from '@sdk';

/** Role names, also as one text with commas between them. */
export type Roles = string[] | string | null;

const groupTypes = new Set([
  FieldType.Section,
  FieldType.Group,
  FieldType.ActionGroup,
  FieldType.Address,
  FieldType.GeoLocation,
  FieldType.Survey,
  FieldType.Stepper,
  FieldType.Step,
]);

export const RoleFunctions = Object.freeze({
  areRolesMatching,
  getStringRoles,
  isGroup: (type: FieldType) => groupTypes.has(type),
  stringsCaseInsensitiveLocalCompare,
});

/** Whether the user holds one of the required roles, or none is required. */
function areRolesMatching(userRoles?: Roles, requiredRoles?: Roles): boolean {
  const required = toList(requiredRoles);
  if (!required.length) return true;
  const held = new Set(toList(userRoles));
  // An empty name is no role: "Admin," asks for Admin alone, and "" for a role that nobody holds.
  return required.some((role) => role !== '' && held.has(role));
}

const toList = (roles: Roles | undefined) => (Array.isArray(roles) ? roles : getStringRoles(roles));

function getStringRoles(text?: string | null): string[] {
  return text?.split(',').map((role) => role.trim()) ?? [];
}

/** Puts missing texts last. */
function stringsCaseInsensitiveLocalCompare(a?: string | null, b?: string | null): number {
  if (a == null) return 1;
  if (b == null) return -1;
  return a.toLowerCase().localeCompare(b.toLowerCase());
}
