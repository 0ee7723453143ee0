import { PermissionAction } from '../api/permission-action';
import { AstNode } from '../query/ast-node';

export interface UserPermission {
  /** Segments of a resource path; "?" stands for any one, "*" for the rest. */
  path: string[];
  actions: {
    name: PermissionAction;
    /** Tested against the record that the action is meant for. */
    condition?: AstNode;
  }[];
  /** What may be written; absent or empty means everything. */
  fields?: string[];
  /** What may be seen; absent or empty means everything. */
  readFields?: string[];
  lockedFields?: string[];
  deniedFields?: string[];
}
