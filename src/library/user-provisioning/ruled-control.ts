import { AsyncValidatorFn, FormControlState, ValidatorFn } from '@angular/forms';
import { KnControl } from '@library/controls/kn-control';

export interface ControlRules {
  /** Says that the value is missing, where it must not. */
  required?: ValidatorFn | null;
  others?: ValidatorFn[];
  async?: AsyncValidatorFn;
}

/** A control that also tells readers of the screen whether it must be filled. */
export function createRuledControl<Value>(
  { required, others = [], async }: ControlRules,
  state: Value | FormControlState<Value> | null = null,
): KnControl<Value> {
  const control = new KnControl<Value>(required ? [required, ...others] : others, null, async, state);
  if (required) control.isRequired = true;
  return control;
}
