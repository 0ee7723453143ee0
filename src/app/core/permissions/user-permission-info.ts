/*
 * Turns a permission into a pattern to test paths with and answers whether a field is granted. An
 * absent list means no limit throughout, so mapping drops empty lists, merging drops a limit that
 * one grant lacks, and the final question falls back to true.
 */
import { PermissionAction, UserPermission } from '@sdk';

/** What may be written and what may be seen; an absent list means everything. */
export interface FieldsPermissions {
  fields?: string[];
  readFields?: string[];
}

/** A permission made ready to be asked many times. */
export interface UserPermissionInfo extends Omit<UserPermission, 'path'>, FieldsPermissions {
  path: string;
  pathRegEx: RegExp;
}

export function mapToUserPermissionInfo(permission: UserPermission): UserPermissionInfo {
  const { path, fields, readFields } = permission;
  // The spread comes first so that the entries below replace what it brings. An empty list left as
  // it is would refuse every field.
  return {
    ...permission,
    path: path.join('/'),
    pathRegEx: toPattern(path),
    fields: fields?.length ? fields : undefined,
    readFields: readFields?.length ? readFields : undefined,
    lockedFields: undefined,
    deniedFields: undefined,
  };
}

function toPattern(path: readonly string[]): RegExp {
  const pattern = path.map((segment) => {
    if (segment === '?') return '[^/]*';
    // The star brings its own end of text, so it only works as the last segment. Other names are
    // escaped, or a.b would also match axb.
    return segment === '*' ? '[^$]+$' : segment.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
  });
  return new RegExp(`^${pattern.join('/')}$`);
}

/** What any of several grants allows: one without a list allows everything. */
export function mergePermissionsFields(infos: readonly FieldsPermissions[]): FieldsPermissions {
  const merge = (key: keyof FieldsPermissions) => {
    const lists = infos.flatMap((info) => (info[key] ? [info[key]] : []));
    // One list fewer than grants means that some grant has no limit. No grants at all give an
    // empty result too, which reads as everything, so the caller must settle first whether there
    // is one.
    return lists.length && lists.length === infos.length ? { [key]: lists.flat() } : {};
  };
  return { ...merge('fields'), ...merge('readFields') };
}

export function isFieldGranted(field: string, action: PermissionAction, info: FieldsPermissions): boolean {
  switch (action) {
    case PermissionAction.Add:
    case PermissionAction.Invite:
    case PermissionAction.Update:
      // Writing asks fields and reading asks readFields; neither list limits the other.
      return info.fields?.includes(field) ?? true;
    case PermissionAction.List:
    case PermissionAction.Read:
      return info.readFields?.includes(field) ?? true;
    default:
      console.warn(
        `AuthService.checkPermissions at field '${field}' level not available on action ${action}`,
      );
      return true;
  }
}
