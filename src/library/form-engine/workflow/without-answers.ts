import { FormData } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { actionAnswers } from './action-answers';

const copyOf = (record: FormData): FormData => JSON.parse(JSON.stringify(record));

/**
 * A copy of the record without what the group's fields hold: they are asked anew each time, but for the answers of a
 * record that was not stored.
 */
export function withoutAnswers(formData: FormData, group: RuntimeField, unsent?: FormData): FormData {
  const copy = copyOf(formData);
  const given = unsent && copyOf(unsent);
  for (const name of actionAnswers(group)) {
    delete copy[name];
    if (given && name in given) copy[name] = given[name];
  }
  return copy;
}
