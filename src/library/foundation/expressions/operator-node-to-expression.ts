import type { AstNode } from '@sdk';
import { NodeType, QueryOperators, isString } from '@sdk';
import { nullGuardPrefix } from './null-guard-prefix';
import { toLiteral } from './to-literal';

/**
 * Writes one comparison of a query as an expression over a record. Value lists go into `context`, with which
 * the expression must be evaluated. Gives nothing for a node that no expression stands for.
 */
export function operatorNodeToExpression(
  node: AstNode,
  context: Record<string, unknown>,
): string | undefined {
  if (!node.args || node.type !== NodeType.Operator) return undefined;
  const identifier = node.args.find((arg) => arg.type === NodeType.Identifier);
  const value = node.args.find((arg) => arg.type === NodeType.Value);
  if (!isString(identifier?.value)) return undefined;
  const path = identifier.value;

  if (node.op === QueryOperators.Has || node.op === QueryOperators.Hasnt) {
    if (value) return undefined;
    const exists = node.op === QueryOperators.Has;
    return `(${nullGuardPrefix(path, exists)}${path} ${exists ? '!=' : '=='} null)`;
  }
  return value && nullGuardPrefix(path) + comparison(node.op, path, value.value ?? null, context);
}

function comparison(
  operator: AstNode['op'],
  path: string,
  value: unknown,
  context: Record<string, unknown>,
): string {
  switch (operator) {
    case QueryOperators.Equal:
      if (isString(value)) return `${path} == ${toLiteral(value)}`;
      // No literal stands for a list or a record, and a text that fails to parse would count as granted.
      return typeof value === 'object' && value !== null ? 'false' : `${path} == ${String(value)}`;
    case QueryOperators.In:
    case QueryOperators.Descendants: {
      const name = randomName();
      context[name] = Array.isArray(value) ? value : [value];
      return `$${name}.indexOf(${path}) >= 0`;
    }
    default:
      return 'true';
  }
}

function randomName(): string {
  const letters = 'abcefgh';
  return Array.from({ length: 20 }, () => letters[Math.floor(Math.random() * letters.length)]).join('');
}
