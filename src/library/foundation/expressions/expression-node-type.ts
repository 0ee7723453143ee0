/** The node types of a parsed expression. */
export enum ExpressionNodeType {
  /**
   * Each member's value is its own name as text, so a node's type reads as a word when logged or
   * serialised.
   */
  Compound = 'Compound',
  Identifier = 'Identifier',
  MemberExpression = 'MemberExpression',
  Literal = 'Literal',
  ThisExpression = 'ThisExpression',
  CallExpression = 'CallExpression',
  UnaryExpression = 'UnaryExpression',
  BinaryExpression = 'BinaryExpression',
  ConditionalExpression = 'ConditionalExpression',
  ArrayExpression = 'ArrayExpression',
}
