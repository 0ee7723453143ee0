/*
 * Builds query trees in code and rebuilds stored ones. The comparing and joining builders are made
 * by compareBy and combineBy, which fix the operator and leave the arguments to the caller. For a
 * stored tree, fromAst settles the kind of a node and hands it to one of two normalizing
 * functions; the one for combinators calls fromAst again for each child. A finished tree turns
 * into query text through stringify.
 */
import { isNotNull, isStringNotEmpty } from '../guards';
import { AstNode } from './ast-node';
import {
  NodeType,
  QueryCombinatorOperators,
  QueryIdentifierArgsOnlyOperators,
  QueryOperatorOperators,
  QueryOperators,
} from './query-enums';
import { stringifyNode } from './stringify-node';

/** A node of a query tree, with a builder for every kind. */
export class Q implements AstNode {
  /**
   * These fields are filled while the class is being defined, which works because compareBy and
   * combineBy are hoisted function declarations; as constants below the class they would not exist
   * yet.
   */
  static readonly eq = compareBy(QueryOperators.Equal);
  static readonly ne = compareBy(QueryOperators.NotEqual);
  static readonly lt = compareBy(QueryOperators.LowerThan);
  static readonly le = compareBy(QueryOperators.LowerEqual);
  static readonly gt = compareBy(QueryOperators.GreaterThan);
  static readonly ge = compareBy(QueryOperators.GreaterEqual);
  /** A single value counts as a list of one. */
  static readonly in = compareBy(QueryOperators.In);
  static readonly contains = compareBy(QueryOperators.Contains);
  static readonly descs = compareBy(QueryOperators.Descendants);
  static readonly and = combineBy(QueryOperators.And);
  static readonly or = combineBy(QueryOperators.Or);

  args?: Q[];
  value?: unknown;

  constructor(
    public type: NodeType,
    public op: QueryOperators | null = null,
    ...args: Q[]
  ) {
    // Leaves keep args undefined, since astNodeErrorsCheck reports even an empty list on them.
    if (type === NodeType.Combinator || type === NodeType.Operator) this.args = args;
  }

  static value(value: unknown): Q {
    return Object.assign(new Q(NodeType.Value), { value });
  }

  static identifier(identifier: string): Q {
    return Object.assign(new Q(NodeType.Identifier), { value: identifier });
  }

  static not(node: Q): Q {
    return new Q(NodeType.Combinator, QueryOperators.Not, node);
  }

  /**
   * A fresh copy of a stored filter. Stored trees are not trusted: what has the wrong kind is
   * repaired, and what cannot be compared is left out.
   */
  static fromAst(node: AstNode | null | undefined): Q | undefined {
    // A bare leaf has no operator and ends here; the leaves of a comparison are read by
    // normalizeOperator instead.
    if (!node?.op || !node.args?.length) return undefined;
    const { op, args } = node;
    switch (repairedType(node.type, op)) {
      case NodeType.Combinator:
        return normalizeCombinator(op, args);
      case NodeType.Operator:
        return normalizeOperator(op, args);
      default:
        return undefined;
    }
  }

  stringify(): string {
    return stringifyNode(this);
  }
}

function compareBy(op: QueryOperators) {
  return (identifier: string, value: unknown): Q => {
    const compared = op === QueryOperators.In && !Array.isArray(value) ? [value] : value;
    return new Q(NodeType.Operator, op, Q.identifier(identifier), Q.value(compared));
  };
}

/**
 * One node is returned as it is, so Q.and(x) is x itself; no nodes give a combinator with an empty
 * list.
 */
function combineBy(op: QueryOperators) {
  return (...nodes: Q[]): Q =>
    nodes.length === 1 && nodes[0] ? nodes[0] : new Q(NodeType.Combinator, op, ...nodes);
}

/**
 * An Operator node with "and" becomes a Combinator, and a Value node with "eq" becomes an
 * Operator.
 */
function repairedType(type: NodeType, op: QueryOperators): NodeType {
  if (type === NodeType.Operator && QueryCombinatorOperators.includes(op)) {
    return NodeType.Combinator;
  }
  if (type === NodeType.Value && QueryOperatorOperators.includes(op)) return NodeType.Operator;
  return type;
}

function normalizeCombinator(op: QueryOperators, args: AstNode[]): Q | undefined {
  if (op === QueryOperators.Not && args.length !== 1) return undefined;
  // Children that come back undefined are dropped. When none remain the combinator goes too, so a
  // Not disappears along with its only child.
  const nodes = args.map(Q.fromAst).filter(isNotNull);
  return nodes.length > 0 ? new Q(NodeType.Combinator, op, ...nodes) : undefined;
}

function normalizeOperator(op: QueryOperators, args: AstNode[]): Q | undefined {
  // Sorting arguments by type makes their stored order irrelevant: a value stored before its
  // identifier still ends up behind it.
  const valuesOf = (type: NodeType) => args.filter((arg) => arg?.type === type).map(({ value }) => value);
  const identifiers = valuesOf(NodeType.Identifier).filter(isStringNotEmpty);
  const values = valuesOf(NodeType.Value).filter(isNotNull);

  // Has to come before the check for missing identifiers, as an Include keeps all it has, even
  // none.
  if (op === QueryOperators.Include) {
    return new Q(NodeType.Operator, op, ...identifiers.map(Q.identifier));
  }
  if (identifiers.length === 0) return undefined;
  const takesValue = !QueryIdentifierArgsOnlyOperators.includes(op);
  // Refuses both mismatches: "eq" without a value, and "has" with one. A comparison with an
  // expression alone is also dropped, because expressions are not among the values.
  if (takesValue !== values.length > 0) return undefined;
  return takesValue
    ? compareBy(op)(identifiers[0], values[0])
    : new Q(NodeType.Operator, op, Q.identifier(identifiers[0]));
}
