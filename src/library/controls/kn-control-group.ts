/*
 * Extends the framework's group control, by way of `parentControl`, with a dependency manager fed
 * from `deps` in the options.
 */
import { AbstractControl, AsyncValidatorFn, FormGroup, ValidatorFn } from '@angular/forms';
import { ControlDependencyManager } from './control-dependency-manager';
import { KnControlOptions } from './kn-control';
import { parentControl } from './parent-control';

/** Holds the controls of a form, a section or a record by name. */
export class KnControlGroup extends parentControl(FormGroup) {
  override readonly dependencyManager: ControlDependencyManager;

  /**
   * Options take the second place, where `FormGroup` expects validators; pass null to give
   * validators without options.
   */
  constructor(
    controls: Record<string, AbstractControl>,
    options?: KnControlOptions | null,
    validators?: ValidatorFn | ValidatorFn[] | null,
    asyncValidators?: AsyncValidatorFn | AsyncValidatorFn[] | null,
  ) {
    super(controls, validators, asyncValidators);
    // Without options the manager is still made, with undefined for its dependencies.
    this.dependencyManager = new ControlDependencyManager(this, options?.deps);
  }
}
