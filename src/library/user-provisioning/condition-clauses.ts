import { AstNode, NodeType, QueryOperators } from '@sdk';

/** One field that must have a value, or one of several. */
export interface ConditionClause {
  identifier: string;
  values: unknown[];
}

/** What a condition demands of single fields in any case: alternatives demand nothing. */
export function getConditionClauses(node: AstNode | undefined): ConditionClause[] {
  if (!node) return [];
  if (node.type !== NodeType.Combinator) return toClauses(node);
  return node.op === QueryOperators.And ? (node.args ?? []).flatMap(toClauses) : [];
}

function toClauses({ type, op, args = [] }: AstNode): ConditionClause[] {
  const compares = op === QueryOperators.Equal || op === QueryOperators.In;
  if (type !== NodeType.Operator || !compares || args.length !== 2) return [];
  const valueOf = (type: NodeType) => args.find((arg) => arg.type === type)?.value;
  const [identifier, value] = [valueOf(NodeType.Identifier), valueOf(NodeType.Value)];
  return identifier && value ? [{ identifier: String(identifier), values: [value].flat() }] : [];
}
