/*
 * Walks a queued form's fields in pre-order and returns the display text of the first that has an
 * answer of the user's own; the wording is left to the function the caller passes in.
 */
import { QueuedForm } from '@app/content/queue/queue-database';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { traitsOf } from '@library/foundation/records/field-types';
import { fieldTypeToDataType, isNotNull } from '@sdk';

/** The first answer that the user has given himself, as a text. */
export function findFirstAnswer(
  { form, data }: QueuedForm,
  say: (value: unknown, info: DataDisplayInfo) => string | undefined,
): string | undefined {
  for (const { field } of fieldIterator(form.fields, undefined, { order: 'preOrder' })) {
    const { identifier, type, format, options, autofill } = field;
    const value =
      identifier && !autofill && traitsOf(type)?.texts.includes('form') ? data?.[identifier] : undefined;
    const text = isNotNull(value) && say(value, { type: fieldTypeToDataType(type), format, options });
    // An empty text counts as no answer, so the search goes on; undefined comes back when no field
    // has one.
    if (text) return text;
  }
  return undefined;
}
