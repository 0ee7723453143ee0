/*
 * Walks a query tree from the top and collects a message for each mismatch between a node's type,
 * operator, value and arguments. The generators yield their findings one by one, and
 * astNodeErrorsCheck gathers them into a list. A node's own problems come before those of its
 * children, so the messages follow the order of the tree.
 */
import { isNotNull, isStringNotEmpty, isValueOfNumberEnumType } from '../guards';
import { AstNode } from './ast-node';
import {
  NodeType,
  QueryCombinatorOperators,
  QueryIdentifierArgsOnlyOperators,
  QueryOperatorOperators,
  QueryOperators,
} from './query-enums';

/** The problems of a stored filter, or nothing when it has none. */
export function astNodeErrorsCheck(node: AstNode, allowExpressions = true): string[] | undefined {
  const errors = [...findErrors(node, allowExpressions)];
  return errors.length > 0 ? errors : undefined;
}

const isNodeType = isValueOfNumberEnumType<NodeType>(NodeType);

/**
 * A numeric enum also maps numbers back to names, so 2 gives "Value"; a type that the guard
 * rejects gives the text "undefined".
 */
function kindOf({ type }: AstNode): string {
  return isNodeType(type) ? NodeType[type] : 'undefined';
}

/**
 * A missing type is no leaf, so such a node goes through the branch checks and is also told that
 * it needs an operator and arguments.
 */
function isLeaf({ type }: AstNode): boolean {
  return [NodeType.Expression, NodeType.Identifier, NodeType.Value].includes(type);
}

function* findErrors(node: AstNode, allowExpressions: boolean): Generator<string> {
  if (!isNotNull(node.type)) yield 'type not defined';
  yield* isLeaf(node) ? findLeafErrors(node) : findBranchErrors(node);
  if (node.type === NodeType.Combinator) yield* findCombinatorErrors(node);
  if (node.type === NodeType.Operator) yield* findOperatorErrors(node, allowExpressions);
  if (node.type === NodeType.Expression && !allowExpressions) yield 'type Expression not allowed';
  // Goes down even when the node itself has failed, so one call reports the problems of all
  // levels.
  for (const child of node.args ?? []) yield* findErrors(child, allowExpressions);
}

function* findLeafErrors(node: AstNode): Generator<string> {
  const kind = kindOf(node);
  // An empty list is reported too, since only its presence counts here; on a branch, an empty list
  // is as bad as none.
  if (node.args) yield `args not allowed for type ${kind}`;
  if (isStringNotEmpty(node.op)) yield `op not allowed for type ${kind}`;
  if (!isNotNull(node.value)) yield `value not defined for type ${kind}`;
}

function* findBranchErrors(node: AstNode): Generator<string> {
  const kind = kindOf(node);
  if (!isStringNotEmpty(node.op)) yield `op required for type ${kind}`;
  if (!node.args?.length) yield `args are required for ${kind}`;
  if (isNotNull(node.value)) yield `value not allowed for type ${kind}`;
}

function* findCombinatorErrors({ op, args = [] }: AstNode): Generator<string> {
  // A missing operator is passed over because findBranchErrors has already reported it.
  if (op && !QueryCombinatorOperators.includes(op)) {
    yield `op ${op} not valid for type Combinator`;
  }
  if (op === QueryOperators.Not && args.length !== 1) {
    yield 'op not require 1 arg for type Combinator';
  }
}

function* findOperatorErrors(node: AstNode, allowExpressions: boolean): Generator<string> {
  const { op, args = [] } = node;
  // Without an operator the node is treated as a comparison, so it is still asked for two
  // arguments.
  const takesValue = !op || !QueryIdentifierArgsOnlyOperators.includes(op);
  if (op && !QueryOperatorOperators.includes(op)) yield `op ${op} not valid for type Operator`;
  // The two blanks belong to the message.
  if (takesValue && args.length !== 2) yield `op ${op} require 2 args for type  Operator`;
  // Include is not held to one argument, as it may name several identifiers.
  if ((op === QueryOperators.Has || op === QueryOperators.Hasnt) && args.length !== 1) {
    yield `op ${op} require 1 arg for type Operator`;
  }
  for (const child of args.filter((arg) => !isLeaf(arg))) {
    yield `type ${kindOf(child)} not allowed as arg of Operator node`;
  }
  yield* takesValue ? findComparisonErrors(node, allowExpressions) : findIdentifierErrors(node);
}

function* findIdentifierErrors({ op, args = [] }: AstNode): Generator<string> {
  for (const child of args.filter(({ type }) => type !== NodeType.Identifier)) {
    yield `type ${kindOf(child)} not allowed as arg of op ${op}`;
  }
}

function* findComparisonErrors({ op, args = [] }: AstNode, allowExpressions: boolean): Generator<string> {
  // Looks at all arguments regardless of position, so a value may stand before its identifier.
  const has = (wanted: NodeType) => args.some(({ type }) => type === wanted);
  if (!has(NodeType.Identifier)) yield `op ${op} require an arg of type Identifier`;
  if (!has(NodeType.Value) && !(allowExpressions && has(NodeType.Expression))) {
    yield `op ${op} require an arg of type Value or Expression`;
  }
}
