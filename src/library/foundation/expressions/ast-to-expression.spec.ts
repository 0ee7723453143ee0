/*
 * Pins the exact text that query nodes turn into, using small builders for groups and comparisons.
 * The table covers joining, escaping, null guards and nodes that give nothing, while the list case
 * also reads the context that the call fills.
 */
import type { AstNode } from '@sdk';
import { NodeType, QueryOperators } from '@sdk';
import { astToExpression } from './ast-to-expression';

const { And, Or, Not, Has, Hasnt, Equal, In, LowerThan } = QueryOperators;

const combine = (op: QueryOperators, ...args: AstNode[]): AstNode => ({
  type: NodeType.Combinator,
  op,
  args,
});
/**
 * Without values the node holds just its identifier, as Has and Hasnt need it; Equal then gives
 * undefined.
 */
const compare = (op: QueryOperators, path: string, ...values: unknown[]): AstNode => ({
  type: NodeType.Operator,
  op,
  args: [
    { type: NodeType.Identifier, value: path },
    ...values.map((value) => ({ type: NodeType.Value, value })),
  ],
});

describe('astToExpression', () => {
  // A group whose operands all give nothing joins to an empty text, and its parent drops it. Not
  // has no joiner, so it gives undefined even around a readable operand.
  it.each([
    [
      combine(And, compare(Equal, 'a', 'x'), combine(Or, compare(Equal, 'b', 1), compare(Equal, 'c', true))),
      "a == 'x' && (b == 1 || c == true)",
    ],
    [compare(Equal, 'name', "O'Brien\\\r\n"), "name == 'O\\'Brien\\\\\\r\\n'"],
    [compare(Equal, 'a.b.c', 7), 'a != null && a.b != null && a.b.c == 7'],
    [compare(Equal, 'a', null), 'a == null'],
    [compare(Equal, 'a', ['x']), 'false'],
    [compare(Has, 'a.b'), '(a != null && a.b != null)'],
    [compare(Hasnt, 'a.b'), '(a == null || a.b == null)'],
    [compare(LowerThan, 'a.b', 1), 'a != null && true'],
    [combine(And, compare(Equal, 'a', 1), combine(Or, combine(Not, compare(Has, 'b')))), 'a == 1'],
    [combine(Or, compare(Equal, 'a')), ''],
    [compare(Has, 'a', 1), undefined],
    [combine(Not, compare(Has, 'a')), undefined],
  ])('writes %j', (node, expression) => expect(astToExpression(node, {})).toBe(expression));

  it('keeps the values of a list in the context', () => {
    const context = {};
    const expression = astToExpression(compare(In, 'unit.id', 'u1'), context);
    const [[name, values]] = Object.entries(context);
    expect(values).toEqual(['u1']);
    // The name is random, so just its length and letters can be checked.
    expect(name).toMatch(/^[abcefgh]{20}$/);
    expect(expression).toBe(`unit != null && $${name}.indexOf(unit.id) >= 0`);
  });
});
