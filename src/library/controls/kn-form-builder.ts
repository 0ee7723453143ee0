/*
 * Turns plain descriptions into trees of linked controls, and takes single controls out of such
 * trees. Groups and arrays pass each entry through one conversion, which keeps finished controls
 * as they are and makes a new control of anything else. The entries of a nested plain object are
 * therefore not converted: it becomes the value of one control. The builder holds no state;
 * detaching relies on the parent link of the control alone.
 */
import { Injectable } from '@angular/core';
import {
  AbstractControl,
  AsyncValidatorFn,
  FormArray,
  FormControlState,
  FormGroup,
  ValidatorFn,
} from '@angular/forms';
import { KnControl, KnControlOptions } from './kn-control';
import { KnControlArray } from './kn-control-array';
import { KnControlGroup } from './kn-control-group';

type Validators = ValidatorFn | ValidatorFn[] | null;
type AsyncValidators = AsyncValidatorFn | AsyncValidatorFn[] | null;

export interface KnGroupOptions {
  validators?: Validators;
  asyncValidators?: AsyncValidators;
  /** Known, but not applied. */
  updateOn?: 'change' | 'blur' | 'submit';
  /** The older names, read when none of the names above is given. */
  validator?: Validators;
  asyncValidator?: AsyncValidators;
  options?: KnControlOptions;
}

/**
 * A control of the framework's own classes doesn't pass, and would end up as the first value of a
 * new control.
 */
const isControl = (entry: unknown): entry is AbstractControl =>
  entry instanceof KnControl || entry instanceof KnControlGroup || entry instanceof KnControlArray;

/** Builds control trees by hand; an entry is a control, `[formState, validators, …]`, or a first value. */
@Injectable({ providedIn: 'root' })
export class KnFormBuilder {
  group(controls: Record<string, unknown>, options: KnGroupOptions = {}): KnControlGroup {
    const { validator, asyncValidator } = options;
    // The presence of a key decides, not its value: `{ validators: undefined, validator: f }`
    // leaves the group without rules. The two sets of names are never mixed.
    const { validators, asyncValidators } =
      'validators' in options || 'asyncValidators' in options || 'updateOn' in options
        ? options
        : { validators: validator, asyncValidators: asyncValidator };
    const children = Object.entries(controls).map(([name, entry]) => [name, this.toControl(entry)]);
    return new KnControlGroup(Object.fromEntries(children), options.options, validators, asyncValidators);
  }

  control<Value>(
    formState?: Value | FormControlState<Value> | null,
    validators?: Validators,
    asyncValidators?: AsyncValidators,
    options?: KnControlOptions | null,
  ): KnControl<Value> {
    // The state comes first here but last in the constructor. When it is undefined, the
    // constructor's default makes it null.
    return new KnControl(validators, options, asyncValidators, formState);
  }

  array(
    controls: unknown[],
    validators?: Validators,
    asyncValidators?: AsyncValidators,
    options?: KnControlOptions | null,
  ): KnControlArray {
    const items = controls.map((entry) => this.toControl(entry));
    return new KnControlArray(items, options, validators, asyncValidators);
  }

  /** Takes a control out of its parent; false when it has none. */
  detach(control: AbstractControl, options?: { emitEvent?: boolean }): boolean {
    const { parent } = control;
    if (parent instanceof FormArray && parent.length) {
      const index = parent.controls.indexOf(control);
      if (index < 0) throw new Error('removeControl: control not found in parent FormArray');
      parent.removeAt(index, options);
      return true;
    }
    // A parent without children fails this test as well as the one above, so the result is false
    // and not an error.
    if (parent instanceof FormGroup && Object.keys(parent.controls).length) {
      const name = Object.keys(parent.controls).find((key) => parent.controls[key] === control);
      if (name === undefined) throw new Error('removeControl: control not found in parent FormGroup');
      parent.removeControl(name, options);
      return true;
    }
    return false;
  }

  private toControl(entry: unknown): AbstractControl {
    if (isControl(entry)) return entry;
    // An array of up to four entries is read as arguments: `[4]` gives the value 4, and `[]` gives
    // null. One of five or more is itself the first value. To hold a short list, wrap it: `[[1,
    // 2]]` gives the value `[1, 2]`.
    if (!Array.isArray(entry) || entry.length > 4) return this.control(entry);
    const [formState, validators, asyncValidators, options] = entry;
    return this.control(formState, validators, asyncValidators, options);
  }
}
