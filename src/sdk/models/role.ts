/**
 * Describes a role, of which only the name is required.
 */
export interface Role {
  name: string;
  label?: string;
  display?: string;
}
