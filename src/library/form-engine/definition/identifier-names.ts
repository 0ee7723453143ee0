import { ExpressionNodeType } from '@library/foundation/expressions/expression-node-type';

/** Every name in the tree of an expression, also those of members and functions. */
export function identifierNames(node: unknown): string[] {
  if (Array.isArray(node)) return node.flatMap(identifierNames);
  if (typeof node !== 'object' || !node) return [];
  const { type, name } = node as { type?: string; name?: string };
  return type === ExpressionNodeType.Identifier && name
    ? [name]
    : Object.values(node).flatMap(identifierNames);
}
