import { FormData } from '@sdk';

/** The record as it was before its last action, with all answers: to be corrected and submitted again. */
export function withoutLastStep(record: FormData): FormData {
  const [last, ...earlier] = record._history ?? [];
  if (!last) return record;
  return {
    ...record,
    _state: last.state,
    _history: earlier,
    _action: earlier[0]?.action,
    _result: undefined,
  };
}
