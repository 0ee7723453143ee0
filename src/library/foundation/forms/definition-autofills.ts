import { FieldType, coerceDataToTarget, fieldTypeToDataType, isNotNull, isNumber } from '@sdk';
import { toLiteral } from '../expressions/to-literal';
import { fieldTypesWith, holdsQuestions, traitsOf } from '../records/field-types';
import { fieldIterator } from './field-iterator';

export const AutofillFieldTypes: readonly FieldType[] = fieldTypesWith(
  ({ texts }) => texts.includes('link') || texts.includes('key'),
);

interface AutofillField {
  type: FieldType;
  identifier?: string;
  /** An expression. */
  autofill?: string;
  fields?: AutofillField[];
}

/**
 * Lets fields start with the values given under their identifiers, such as the parameters of a link. A number or date
 * that can't be read leaves a field with the start that it has.
 */
export function amendDefinitionAutofills(
  definition: { fields?: AutofillField[] },
  values: Record<string, unknown>,
): void {
  const given = new Map(Object.entries(values));
  const fields = fieldIterator(definition.fields, undefined, {
    canDive: holdsQuestions,
    canIterate: (field) => AutofillFieldTypes.includes(field.type),
  });
  for (const { field } of fields) {
    const expression = toExpression(field.type, given.get(field.identifier ?? ''));
    if (expression) field.autofill = expression;
  }
}

function toExpression(type: FieldType, value: unknown): string | undefined {
  if (value === null || value === undefined) return undefined;
  const text = String(value);
  if (traitsOf(type)?.texts.includes('key')) return toLiteral(text);
  const read = coerceDataToTarget(text, { type: fieldTypeToDataType(type)! });
  // The figures at the beginning of "12 Main Street" are no number.
  if (isNumber(read)) return read === Number(text) ? String(read) : undefined;
  return isNotNull(read) ? toLiteral(text) : undefined;
}
