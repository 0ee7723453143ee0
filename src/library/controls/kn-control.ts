import {
  AsyncValidatorFn,
  FormControl,
  FormControlState,
  ValidationErrors,
  ValidatorFn,
} from '@angular/forms';
import { ControlDependencies, ControlDependencyManager } from './control-dependency-manager';
import { LinkedControl, linkedControl } from './linked-control';

export interface KnControlOptions {
  deps?: ControlDependencies;
}

interface FrameworkControl {
  _unregisterOnDisabledChange(callback: (isDisabled: boolean) => void): void;
}

/** Gives back the type of the value, which is lost where a class is made from another. */
const LinkedFormControl = linkedControl(FormControl) as unknown as new <Value>(
  formState: unknown,
  validators?: ValidatorFn | ValidatorFn[] | null,
  asyncValidators?: AsyncValidatorFn | AsyncValidatorFn[] | null,
) => FormControl<Value> & Omit<LinkedControl, keyof FormControl>;

/** Holds one value of a form; any control may be emptied. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- as in the framework: definitions name types, not code
export class KnControl<Value = any> extends LinkedFormControl<Value | null | undefined> {
  override readonly dependencyManager: ControlDependencyManager;
  /** For readers of the screen; whether an answer is missing is told by the rules. */
  isRequired?: true;
  /** The control of the input that this one's is a part of: it is wrong as long as the part can't be read. */
  owner?: KnControl;
  /**
   * What is said of the text that can't be read, by the control that has it: this one or a part. Not set before the
   * framework's constructor has checked the control for the first time.
   */
  declare private unreadable?: Map<KnControl, string>;

  /** `formState` is the first value, or a record of `value` and `disabled`. */
  constructor(
    validators?: ValidatorFn | ValidatorFn[] | null,
    options?: KnControlOptions | null,
    asyncValidators?: AsyncValidatorFn | AsyncValidatorFn[] | null,
    formState: Value | FormControlState<Value> | null = null,
  ) {
    super(formState, validators, asyncValidators);
    this.dependencyManager = new ControlDependencyManager(this, options?.deps);
  }

  /**
   * The input shows a text that is no value. The control keeps the value that it has, and is wrong until the text is
   * put right or given up.
   */
  setUnreadable(message?: string, part: KnControl = this): void {
    if (message === this.unreadable?.get(part)) return;
    this.unreadable ??= new Map();
    if (message === undefined) this.unreadable.delete(part);
    else this.unreadable.set(part, message);
    // Inputs take an event of their control for an answer.
    this.updateValueAndValidity({ onlySelf: true, emitEvent: false });
    this.parent?.updateValueAndValidity();
    this.owner?.setUnreadable(this.unreadable.values().next().value, this);
  }

  override get errors(): ValidationErrors | null {
    return super.errors;
  }

  /** Beside the rules, which a form takes away while it checks a draft. */
  override set errors(errors: ValidationErrors | null) {
    const message = this.unreadable?.values().next().value;
    super['errors'] = message === undefined ? errors : { unreadable: true, message };
  }

  /** The framework offers this only to its own directives. */
  unregisterOnDisabledChange(callback: (isDisabled: boolean) => void): void {
    (this as unknown as FrameworkControl)._unregisterOnDisabledChange(callback);
  }
}
