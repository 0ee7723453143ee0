/*
 * Checks that a query tree is copied with its expressions evaluated and its zoned date-times made
 * local. A last table turns conditions into expression texts and runs them on records, so that
 * writing and reading a value are tested together.
 */
import { AstNode, NodeType, QueryOperators } from '@sdk';
import { operatorNodeToExpression } from '@library/foundation/expressions/operator-node-to-expression';
import { describeInTimeZones } from '@library/foundation/testing/time-zones';
import { ExpressionParser } from './expression-parser';
import { normalizeAstNode } from './normalize-ast-node';

const compare = (op: QueryOperators, path: string, value: AstNode): AstNode => ({
  type: NodeType.Operator,
  op,
  args: [{ type: NodeType.Identifier, value: path }, value],
});
const valueOf = (value: unknown): AstNode => ({ type: NodeType.Value, value });

describe('normalizeAstNode', () => {
  const parser = new ExpressionParser();

  it('puts the values of expressions into a copy', () => {
    const tree = compare(QueryOperators.Equal, 'owner', {
      type: NodeType.Expression,
      value: '$user.id + site',
    });
    // Taken before the call, to prove that the nodes are changed in the copy and not in the
    // caller's tree.
    const before = structuredClone(tree);
    expect(normalizeAstNode(tree, parser, { user: { id: 'u1' } }, { site: 'A' })).toEqual(
      compare(QueryOperators.Equal, 'owner', valueOf('u1A')),
    );
    expect(tree).toEqual(before);
    expect(normalizeAstNode(undefined, parser)).toBeUndefined();
  });
});

describeInTimeZones('normalizeAstNode', (zone) => {
  it('writes zoned date-times in local time', () => {
    const read = (value: string) =>
      normalizeAstNode(valueOf({ value, tz: 'Asia/Tokyo' }), new ExpressionParser())?.value;
    // 10:00 at +10:00 is midnight in UTC, 01:00 in Rome in winter and 11:00 in Sydney in summer.
    // The offset in the text decides, not the `tz` beside it.
    const hours: Record<string, string> = { UTC: '00', 'Europe/Rome': '01', 'Australia/Sydney': '11' };
    expect(read('2024-01-01T10:00:00.000+10:00')).toBe(`2024-01-01T${hours[zone]}:00:00`);
    expect(read('soon')).toBeNull();
  });
});

// The first entry of each second list must match and the rest must not. The quote and the line
// break have to survive the way through the text, as a raw break in a quoted text is refused and
// would give null.
it.each([
  ["O'Brien\n", ["O'Brien\n", 'OBrien', null]],
  [7, [7, 8]],
  [['A'], ['A', 'B']],
])('an "eq" or "in" condition on %j holds for the first record alone', (value, [match, ...others]) => {
  const parser = new ExpressionParser();
  const context = {};
  const op = Array.isArray(value) ? QueryOperators.In : QueryOperators.Equal;
  const expression = operatorNodeToExpression(compare(op, 'site.id', valueOf(value)), context);
  const test = (id: unknown) => parser.resolve(expression, context, { site: { id } });
  expect([test(match), ...others.map(test)]).toEqual([true, ...others.map(() => false)]);
});
