/*
 * Checks three helpers for query trees: joining nodes under one operator, walking a tree, and
 * listing the problems of a tree. Well-formed trees come mostly from Q, malformed ones from the
 * small node helper. Results are compared as whole lists, so the order of nodes and messages is
 * part of what the tests fix.
 */
import { AstNode } from './ast-node';
import { astNodeErrorsCheck } from './ast-node-errors-check';
import { astNodeIterator } from './ast-node-iterator';
import { mergeAstNodes } from './merge-ast-nodes';
import { Q } from './q';
import { NodeType, QueryOperators } from './query-enums';

const { And, Or, Not, Equal, Has, Include } = QueryOperators;
/**
 * Each is an operator above an identifier and the value 1, so a full walk over one of them meets
 * three nodes.
 */
const [a, b, c] = ['a', 'b', 'c'].map((identifier) => Q.eq(identifier, 1));

/**
 * The cast lets a test build a node without a type, which AstNode itself forbids.
 */
function node(type: NodeType | undefined, rest: Partial<AstNode> = {}): AstNode {
  return { type, ...rest } as AstNode;
}

describe('mergeAstNodes', () => {
  it('joins nodes and takes over the children of a like combinator', () => {
    expect(mergeAstNodes(And, a, undefined, Q.and(b, c))).toEqual({
      type: NodeType.Combinator,
      op: And,
      args: [a, b, c],
    });
    // An And below an Or stays whole as a single argument; dissolving it would change what the
    // filter means.
    expect(mergeAstNodes(Or, Q.and(b, c))?.args).toEqual([Q.and(b, c)]);
    // Q.and() without nodes has an empty argument list, so nothing is left to join and the result
    // is undefined.
    expect(mergeAstNodes(And, null, Q.and())).toBeUndefined();
  });
});

describe('astNodeIterator', () => {
  const kinds = (visits: Iterable<{ node: AstNode }>) =>
    [...visits].map(({ node: { type } }) => NodeType[type]);

  it('goes children first, unless options come without an order', () => {
    // The default of postOrder applies only when the options are left out altogether; an empty
    // object replaces it and so gives the node first.
    expect(kinds(astNodeIterator(a))).toEqual(['Identifier', 'Value', 'Operator']);
    expect(kinds(astNodeIterator(a, undefined, {}))).toEqual(['Operator', 'Identifier', 'Value']);
  });

  it('leaves out what it may not enter or report', () => {
    const tree = Q.and(a, Q.or(b, c));
    const visits = astNodeIterator(tree, undefined, {
      // The comparisons and the Or are not entered, so b and c are never reached.
      canDive: ({ op }) => op === And,
      // The root has no parent and is therefore not reported itself.
      canEmit: (_, parent) => parent === tree,
    });
    expect([...visits].map((visit) => visit.node)).toEqual(tree.args);
  });
});

describe('astNodeErrorsCheck', () => {
  const identifier = node(NodeType.Identifier, { value: 'a' });
  const expression = node(NodeType.Expression, { value: '$now' });
  // Valid by itself, so it adds no messages when it stands below a broken parent.
  const has = node(NodeType.Operator, { op: Has, args: [identifier] });

  // Each row gives a name, a tree and the expected messages; undefined means that the tree has no
  // problems.
  it.each<[string, AstNode, string[] | undefined]>([
    ['a built comparison', Q.eq('a', ''), undefined],
    ['an expression', node(NodeType.Operator, { op: Equal, args: [identifier, expression] }), undefined],
    [
      'no type',
      node(undefined),
      ['type not defined', 'op required for type undefined', 'args are required for undefined'],
    ],
    [
      'a value with the parts of an operator',
      node(NodeType.Value, { op: Equal, args: [] }),
      [
        'args not allowed for type Value',
        'op not allowed for type Value',
        'value not defined for type Value',
      ],
    ],
    [
      'a combinator of too many',
      node(NodeType.Combinator, { op: Not, args: [has, has], value: 1 }),
      ['value not allowed for type Combinator', 'op not require 1 arg for type Combinator'],
    ],
    [
      'a wrong operator below',
      node(NodeType.Combinator, {
        op: Equal,
        args: [node(NodeType.Operator, { op: And, args: [has] })],
      }),
      [
        'op eq not valid for type Combinator',
        'op and not valid for type Operator',
        'op and require 2 args for type  Operator',
        'type Operator not allowed as arg of Operator node',
        'op and require an arg of type Identifier',
        'op and require an arg of type Value or Expression',
      ],
    ],
    [
      'identifiers only',
      node(NodeType.Operator, { op: Include, args: [Q.value(1)] }),
      ['type Value not allowed as arg of op include'],
    ],
  ])('judges %s', (_, tree, errors) => {
    expect(astNodeErrorsCheck(tree)).toEqual(errors);
  });

  it('refuses expressions where none may be', () => {
    const tree = node(NodeType.Operator, { op: Equal, args: [identifier, expression] });
    // The comparison complains first, because its expression doesn't count as a value here; the
    // walk then reaches the expression and refuses it as well.
    expect(astNodeErrorsCheck(tree, false)).toEqual([
      'op eq require an arg of type Value or Expression',
      'type Expression not allowed',
    ]);
  });
});
