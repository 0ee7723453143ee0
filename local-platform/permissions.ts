import type { Condition } from './query.ts';
import type { Permission, QueryNode, User } from './content/shapes.ts';

export type Action = 'List' | 'Read' | 'Retrieve' | 'Add' | 'Invite' | 'Update' | 'Delete';

/** The conditions under which a user may act on a path: none at all where the action is not granted. */
export function grantsFor(
  user: User,
  permissions: Permission[],
  path: string[],
  action: Action,
): (Condition | undefined)[] {
  return permissions
    .filter((permission) => covers(permission.path, path) || coversItems(permission.path, path, action))
    .flatMap(({ actions }) => actions.filter(({ name }) => name === action))
    .map(({ condition }) => condition && toCondition(condition, user));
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

function toCondition(node: QueryNode, user: User): Condition {
  const args = node.args ?? [];
  if (node.type === 0) {
    const op = node.op as 'and' | 'or' | 'not';
    return { op, conditions: args.map((arg) => toCondition(arg, user)) };
  }
  const field = String(args.find(({ type }) => type === 3)?.value);
  const operand = args.find(({ type }) => type !== 3);
  const value = operand?.type === 4 ? userValue(String(operand.value), user) : operand?.value;
  return { op: node.op as 'eq', field, value };
}

/** Conditions speak only of the user, as in "$user.username". */
function userValue(expression: string, user: User): unknown {
  const [root, ...path] = expression.split('.');
  if (root !== '$user') throw new Error(`Permissions cannot depend on ${expression}`);
  return path.reduce<unknown>((value, key) => (value as Record<string, unknown>)?.[key], user);
}
