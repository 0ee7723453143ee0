/** Role names, also as one text with commas between them. */
export type Roles = string[] | string | null;

/** Whether the user holds one of the required roles, or none is required. */
export function areRolesMatching(userRoles?: Roles, requiredRoles?: Roles): boolean {
  const required = toList(requiredRoles);
  if (!required.length) return true;
  const held = new Set(toList(userRoles));
  // An empty name is no role: "Admin," asks for Admin alone, and "" for a role that nobody holds.
  return required.some((role) => role !== '' && held.has(role));
}

/**
 * Whether the user may see what is published for these roles: nodes of the menu, home pages, tables of a page. Whoever
 * publishes it may have left the roles empty, which asks for none.
 */
export const isPublishedFor = (userRoles?: Roles, roles?: Roles): boolean =>
  areRolesMatching(userRoles, toList(roles).filter(Boolean));

const toList = (roles: Roles | undefined) => (Array.isArray(roles) ? roles : getStringRoles(roles));

export function getStringRoles(text?: string | null): string[] {
  return text?.split(',').map((role) => role.trim()) ?? [];
}
