/*
 * Extends the framework's list control, by way of `parentControl`, with a dependency manager fed
 * from `deps` in the options.
 */
import { AbstractControl, AsyncValidatorFn, FormArray, ValidatorFn } from '@angular/forms';
import { ControlDependencyManager } from './control-dependency-manager';
import { KnControlOptions } from './kn-control';
import { parentControl } from './parent-control';

/** Holds the controls of a list's items in order. */
export class KnControlArray extends parentControl(FormArray) {
  override readonly dependencyManager: ControlDependencyManager;

  /**
   * The options come before the validators, unlike in `FormArray`, so arguments can't be carried
   * over by position.
   */
  constructor(
    controls: AbstractControl[],
    options?: KnControlOptions | null,
    validators?: ValidatorFn | ValidatorFn[] | null,
    asyncValidators?: AsyncValidatorFn | AsyncValidatorFn[] | null,
  ) {
    super(controls, validators, asyncValidators);
    // Has to follow `super`, as the manager takes `this`.
    this.dependencyManager = new ControlDependencyManager(this, options?.deps);
  }
}
