import { FieldType, FormData } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { actionAnswers } from './action-answers';

/**
 * The record with which a form goes on after a save: what the platform leaves out stays as it was sent. Only answers
 * that an action asked for must not come back from an earlier time when they were left blank now.
 */
export function mergeSaved(
  live: FormData,
  submitted: FormData,
  saved: FormData | null | undefined,
  { fields }: RuntimeDefinition,
): FormData {
  const merged: FormData = { ...live, ...submitted, ...saved };
  for (const { field } of fieldIterator(fields)) {
    if (field.type !== FieldType.ActionGroup) continue;
    for (const name of actionAnswers(field)) if (!(name in submitted)) delete merged[name];
  }
  return merged;
}
