import { AsyncValidatorFn, FormControl, ValidatorFn } from '@angular/forms';
import { ControlDependencies, ControlDependencyManager } from './control-dependency-manager';
import { linkedControl } from './linked-control';

export interface KnControlOptions {
  deps?: ControlDependencies;
}

interface FrameworkControl {
  _unregisterOnDisabledChange(callback: (isDisabled: boolean) => void): void;
}

/** Holds one value of a form. */
export class KnControl extends linkedControl(FormControl) {
  override readonly dependencyManager: ControlDependencyManager;

  /** `formState` is the first value, or a record of `value` and `disabled`. */
  constructor(
    validators?: ValidatorFn | ValidatorFn[] | null,
    options?: KnControlOptions | null,
    asyncValidators?: AsyncValidatorFn | AsyncValidatorFn[] | null,
    formState: unknown = null,
  ) {
    super(formState, validators, asyncValidators);
    this.dependencyManager = new ControlDependencyManager(this, options?.deps);
  }

  /** The framework offers this only to its own directives. */
  unregisterOnDisabledChange(callback: (isDisabled: boolean) => void): void {
    (this as unknown as FrameworkControl)._unregisterOnDisabledChange(callback);
  }
}
