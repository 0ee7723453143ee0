import type { AstNode } from '@sdk';
import { NodeType, QueryOperators } from '@sdk';
import { operatorNodeToExpression } from './operator-node-to-expression';

/**
 * Writes a query as an expression that tests a record. Value lists go into `context`, with which the
 * expression must be evaluated.
 */
export function astToExpression(node: AstNode, context: Record<string, unknown>): string | undefined {
  if (!node.args || !node.op) return undefined;
  if (node.type !== NodeType.Combinator) return operatorNodeToExpression(node, context);
  const joiner = joiners[node.op];
  return joiner && node.args.flatMap((arg) => toOperand(arg, context)).join(joiner);
}

const joiners: Partial<Record<QueryOperators, string>> = {
  [QueryOperators.And]: ' && ',
  [QueryOperators.Or]: ' || ',
};

/** Nothing for an empty group: "()" would make the whole text unreadable. */
function toOperand(node: AstNode, context: Record<string, unknown>): string[] {
  const expression = astToExpression(node, context);
  if (!expression) return [];
  return [node.type === NodeType.Combinator ? `(${expression})` : expression];
}
