import { FormData } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { actionAnswers } from './action-answers';

/** A copy of the record without what the group's fields hold: they are asked anew each time. */
export function withoutAnswers(formData: FormData, group: RuntimeField): FormData {
  const copy: FormData = JSON.parse(JSON.stringify(formData));
  for (const name of actionAnswers(group)) delete copy[name];
  return copy;
}
