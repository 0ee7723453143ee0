import { PermissionAction, UserPermission, hashBody } from '@sdk';

const { List, Read, Retrieve } = PermissionAction;

/**
 * What the user may read in one project, in short. It is the same in whatever order the platform names the grants, and
 * whatever else the user's roles allow.
 */
export function digestRights(permissions: readonly UserPermission[], projectId: string): Promise<string> {
  const grants = permissions
    .filter(({ path }) => reaches(path, ['projects', projectId]))
    .flatMap(({ path, actions, readFields }) =>
      actions
        .filter(({ name }) => [List, Read, Retrieve].includes(name))
        .map(({ name, condition }) => JSON.stringify([path, name, condition, readFields])),
    );
  return hashBody(JSON.stringify([...new Set(grants)].sort()));
}

/** "?" stands for any one segment, "*" for the rest. */
function reaches(path: readonly string[], place: readonly string[]): boolean {
  const [segment, ...below] = path;
  const [wanted, ...further] = place;
  if (wanted === undefined || segment === '*') return true;
  return (segment === '?' || segment === wanted) && reaches(below, further);
}
