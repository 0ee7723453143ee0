import { PermissionAction, UserPermission } from '@sdk';

const splitPaths = ['users', 'projects'];

const singleItemActions = [
  PermissionAction.Read,
  PermissionAction.Update,
  PermissionAction.Retrieve,
  PermissionAction.Delete,
];

/** The platform grants what may be done with one user or project on their collection; we ask on the item. */
export function normalizePermissions(permissions: readonly UserPermission[]): UserPermission[] {
  return permissions.flatMap((permission) => {
    const onItem = permission.actions.filter(({ name }) => singleItemActions.includes(name));
    if (!onItem.length || !splitPaths.includes(permission.path.join('/'))) return [permission];
    const onCollection = permission.actions.filter((action) => !onItem.includes(action));
    return [
      { ...permission, actions: onCollection },
      { ...permission, path: [...permission.path, '?'], actions: onItem },
    ];
  });
}
