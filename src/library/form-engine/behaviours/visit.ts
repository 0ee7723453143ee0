import { ExpressionNode } from '@library/expressions/parse-expression';
import { identifierNames } from '../definition/identifier-names';

const recordNames = ['$self', '$root', '$item', '$seed'];

/** Whether an expression reads the user, the company or the time: they tell of one visit, not of the record. */
export const readsVisit = (expression: ExpressionNode | null): boolean =>
  identifierNames(expression).some((name) => name.startsWith('$') && !recordNames.includes(name));

/** What a condition asks of the record alone. */
export function recordConditions(condition: ExpressionNode): ExpressionNode[] {
  const { type, operator, left, right } = condition as ExpressionNode & Record<string, ExpressionNode>;
  if (type === 'BinaryExpression' && (operator as unknown) === '&&')
    return [left, right].flatMap(recordConditions);
  return readsVisit(condition) ? [] : [condition];
}
