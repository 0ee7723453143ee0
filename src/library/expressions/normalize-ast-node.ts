/*
 * Copies a query tree and then rewrites the nodes of the copy in place, first evaluating
 * expressions and then turning zoned date-times into local texts.
 */
import { astNodeIterator, AstNode, DATE_TIME_DATA_FORMAT, isDictionary, NodeType } from '@sdk';
import { DATE_TIME_MILLIS_OFFSET_FORMAT } from '@library/foundation/dates/date-patterns';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { format } from 'date-fns';
import { ExpressionContext } from './expression-context';
import { ExpressionParser } from './expression-parser';

/** A copy of a query that can be sent: expressions become their values, zoned date-times local ones. */
export function normalizeAstNode(
  tree: AstNode | null | undefined,
  expressionParser: ExpressionParser,
  context?: ExpressionContext,
  scope?: unknown,
): AstNode | undefined {
  if (!tree) return undefined;
  // The way through JSON also turns `Date` objects into ISO texts and drops members that are
  // undefined.
  const copy = JSON.parse(JSON.stringify(tree)) as AstNode;
  for (const { node } of astNodeIterator(copy)) {
    if (node.type === NodeType.Expression) {
      // The type changes before the next check, so an expression that yields a zoned date-time is
      // made local as well.
      node.type = NodeType.Value;
      node.value = expressionParser.resolve(node.value as string, context, scope, 'normalizeAstNode');
    }
    if (node.type === NodeType.Value) node.value = toLocalDateTime(node.value);
  }
  return copy;
}

function toLocalDateTime(value: unknown): unknown {
  if (!isDictionary(value) || !value['tz'] || !value['value']) return value;
  const date = DateFunctions.parseFallbackISO(String(value['value']), DATE_TIME_MILLIS_OFFSET_FORMAT);
  // `format` writes in the time zone of the running program; `tz` only marks the value as zoned. A
  // text that can't be read as a date becomes null.
  return date ? format(date, DATE_TIME_DATA_FORMAT) : null;
}
