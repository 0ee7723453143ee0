import { AstNode } from './ast-node';
import { NodeType, QueryOperators } from './query-enums';

/** Joins nodes under one operator, taking over the children of those that already are so joined. */
export function mergeAstNodes(
  op: QueryOperators,
  ...nodes: (AstNode | null | undefined)[]
): AstNode | undefined {
  const args = nodes.flatMap((node) => {
    if (!node) return [];
    return node.type === NodeType.Combinator && node.op === op ? (node.args ?? []) : [node];
  });
  return args.length > 0 ? { type: NodeType.Combinator, op, args } : undefined;
}
