import { FieldType, isNotNull } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { RuntimeField } from '@library/data/runtime-definition';

/** The members of a record that hold what an action asked for. */
export function actionAnswers({ fields }: Pick<RuntimeField, 'fields'>): string[] {
  // What a repeat asks stands in its items, where the record may use the same names.
  const asked = fieldIterator(fields, undefined, { canDive: ({ type }) => type !== FieldType.Repeat });
  return [...asked].map(({ field }) => field.identifier).filter(isNotNull);
}
