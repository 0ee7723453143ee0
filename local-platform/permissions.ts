import type { Permission, QueryNode, User } from './content/shapes.ts';
import type { Condition } from './query.ts';

export type Action = 'List' | 'Read' | 'Retrieve' | 'Add' | 'Invite' | 'Update' | 'Delete';

export interface Grant {
  condition?: Condition;
  /** Those that may be seen, or written; all when absent. */
  fields?: string[];
}

export type FieldTest = (field: string) => boolean;

/** What allows somebody to act on a path: nothing where the action is not granted. */
export function grantsFor(permissions: Permission[], path: string[], action: Action): Grant[] {
  return permissions
    .filter((permission) => covers(permission.path, path) || coversItems(permission.path, path, action))
    .flatMap(({ actions, fields, readFields }) =>
      actions
        .filter(({ name }) => name === action)
        .map(({ condition }) => ({
          condition: condition && toCondition(condition),
          fields: ['List', 'Read'].includes(action) ? readFields : fields,
        })),
    );
}

function covers(pattern: string[], path: string[]): boolean {
  if (pattern.at(-1) === '*') {
    return path.length >= pattern.length && covers(pattern.slice(0, -1), path.slice(0, pattern.length - 1));
  }
  return (
    pattern.length === path.length && pattern.every((part, index) => part === '?' || part === path[index])
  );
}

/** What is granted on all users or all projects is granted on each of them. */
function coversItems(pattern: string[], path: string[], action: Action): boolean {
  const isForItems = ['Read', 'Retrieve', 'Update', 'Delete'].includes(action);
  return (
    isForItems && path.length === 2 && ['users', 'projects'].includes(path[0]) && pattern.join() === path[0]
  );
}

function toCondition({ type, op, args = [] }: QueryNode): Condition {
  if (type === 0) return { op: op as 'and', conditions: args.map(toCondition) };
  const [field, value] = [3, 2].map((kind) => args.find((arg) => arg.type === kind)?.value);
  return { op: op as 'eq', field: String(field), value };
}

/** Puts what conditions say of the user, as in "$user.username", into the permissions of that user. */
export function permissionsFor(user: User, permissions: Permission[]): Permission[] {
  return permissions.map((permission) => ({
    ...permission,
    actions: permission.actions.map(({ name, condition }) => ({
      name,
      ...(condition ? { condition: resolve(condition, user) } : {}),
    })),
  }));
}

function resolve(node: QueryNode, user: User): QueryNode {
  if (node.type !== 4)
    return { ...node, ...(node.args ? { args: node.args.map((arg) => resolve(arg, user)) } : {}) };
  const [, key] = /^\$user\.(\w+)$/.exec(String(node.value)) ?? [];
  return { type: 2, value: user[key as keyof User] };
}
