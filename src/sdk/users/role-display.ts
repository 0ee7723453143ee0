/*
 * Builds a role's display text, such as "Editor (Staff)", unless it has one.
 */
import { Role } from '../models/role';

export function getRoleDisplay({ name, label }: Role): string {
  return label ? `${name} (${label})` : name;
}

export function getRoleWithDisplay(role: Role): Role {
  return role.display ? role : { ...role, display: getRoleDisplay(role) };
}
