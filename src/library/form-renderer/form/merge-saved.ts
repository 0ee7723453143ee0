import { FieldType, FormData, isNotNull } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { RuntimeDefinition } from '@library/data/runtime-definition';

/**
 * The record with which a form goes on after a save: what the platform leaves out stays. Only answers that an action
 * asked for must not come back from an earlier time when they were left blank now.
 */
export function mergeSaved(
  live: FormData,
  submitted: FormData,
  saved: FormData | null | undefined,
  definition: RuntimeDefinition,
): FormData {
  const merged: FormData = { ...live, ...(saved ?? submitted) };
  for (const name of askedByActions(definition)) {
    if (!(name in submitted)) delete merged[name];
  }
  return merged;
}

function askedByActions({ fields }: RuntimeDefinition): string[] {
  const groups = [...fieldIterator(fields)].filter(({ field }) => field.type === FieldType.ActionGroup);
  const asked = groups.flatMap(({ field }) => [...fieldIterator(field.fields)]);
  return asked.map(({ field }) => field.identifier).filter(isNotNull);
}
