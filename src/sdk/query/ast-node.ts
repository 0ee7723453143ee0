import { NodeType, QueryOperators } from './query-enums';

/** A node of a query tree, in the plain form that configurations store. */
export interface AstNode {
  type: NodeType;
  /** On combinators and operators. */
  op?: QueryOperators | null;
  /** On combinators and operators. */
  args?: AstNode[];
  /** The value compared with, the identifier of a field, or the text of an expression. */
  value?: unknown;
}
