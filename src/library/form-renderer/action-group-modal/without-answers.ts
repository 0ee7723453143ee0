import { FieldType, FormData } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { RuntimeField } from '@library/data/runtime-definition';

/** A copy of the record without what the group's fields hold: they are asked anew each time. */
export function withoutAnswers(formData: FormData, group: RuntimeField): FormData {
  const copy: FormData = JSON.parse(JSON.stringify(formData));
  // What a repeat asks stands in its items, where the record may use the same names.
  const asked = fieldIterator(group.fields, undefined, { canDive: ({ type }) => type !== FieldType.Repeat });
  for (const { field } of asked) if (field.identifier) delete copy[field.identifier];
  return copy;
}
