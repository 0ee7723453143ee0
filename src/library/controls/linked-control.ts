import { Signal, signal, untracked } from '@angular/core';
import { AbstractControl, FormControlStatus } from '@angular/forms';
import { ChildStates } from './child-states';
import { ControlDependencyManager } from './control-dependency-manager';

export interface ControlUpdateOptions {
  onlySelf?: boolean;
  emitEvent?: boolean;
  /** The controls that this wave of updates has reached. */
  updatedControls?: Set<AbstractControl>;
  /** The control below this one whose change is passed up. */
  sourceControl?: AbstractControl;
}

type StateOptions = Pick<ControlUpdateOptions, 'onlySelf' | 'emitEvent'>;

/** Told during an update which controls the wave has already reached. */
export type ValueUpdateCallback = (updatedControls: Set<AbstractControl>) => void;

/** What every control of ours has beyond those of the framework. */
export interface LinkedControl extends AbstractControl {
  /** Rises with every change of the value or the state, for whoever draws the control. */
  readonly revision: Signal<number>;
  /** The controls that are updated after this one. */
  readonly dependents: AbstractControl[];
  readonly dependencies: readonly AbstractControl[];
  readonly dependencyManager: ControlDependencyManager;
  readonly onValueUpdate: Map<object, ValueUpdateCallback>;
  /** The host that this control belongs to; a disabled one keeps it disabled. */
  component?: { disabled?: boolean } | null;
  readonly submitted: boolean;
  readonly showError: boolean;
  /** Where the group or array that holds this control keeps the states of its children. */
  parentStates: ChildStates | null;

  setSubmitted(submitted?: boolean): void;
  registerOnValueUpdate(key: object, callback: ValueUpdateCallback): void;
  removeOnValueUpdate(key: object): void;
  addDependencies(controls: readonly AbstractControl[]): void;
  removeDependencies(): void;
  updateDependencies(): void;
  updateValueAndValidity(options?: ControlUpdateOptions): void;
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- what a mixin's constructor must look like
export type ControlClass<Control = AbstractControl> = abstract new (...args: any[]) => Control;

interface Observed {
  observed: boolean;
}

/** Composing events is the dearest part of an update, above all the value of a large group. */
function hasListeners(control: AbstractControl): boolean {
  const { valueChanges, statusChanges, _events } = control as unknown as Record<string, Observed>;
  return valueChanges.observed || statusChanges.observed || (_events?.observed ?? true);
}

/**
 * Adds to a control of the framework what every control of ours has: dependents anywhere in the tree that are
 * updated after it, callbacks for updates, the submitted flag, a host that can keep it disabled, and a signal
 * for whoever draws it. The framework's constructor already calls methods of this class: its fields are still
 * missing then.
 */
export function linkedControl<Base extends ControlClass>(
  FrameworkControl: Base,
): Base & ControlClass<LinkedControl> {
  abstract class Linked extends FrameworkControl implements LinkedControl {
    private readonly changes = signal(0);
    private isSubmitted = false;
    private isUpdatingDependents = false;

    readonly revision: Signal<number> = this.changes.asReadonly();
    readonly dependents: AbstractControl[] = [];
    readonly onValueUpdate = new Map<object, ValueUpdateCallback>();
    abstract readonly dependencyManager: ControlDependencyManager;
    component?: { disabled?: boolean } | null;
    parentStates: ChildStates | null = null;

    get dependencies(): readonly AbstractControl[] {
      return this.dependencyManager.dependencies;
    }

    get submitted(): boolean {
      this.revision();
      return this.isSubmitted;
    }

    get showError(): boolean {
      return (this.submitted || this.touched) && this.enabled && !this.valid;
    }

    override get status(): FormControlStatus {
      return super.status;
    }

    override set status(status: FormControlStatus) {
      super['status'] = status;
      this.onStateChange();
    }

    override get touched(): boolean {
      return super.touched;
    }

    override set touched(touched: boolean) {
      super['touched'] = touched;
      this.onStateChange();
    }

    override get pristine(): boolean {
      return super.pristine;
    }

    override set pristine(pristine: boolean) {
      super['pristine'] = pristine;
      this.onStateChange();
    }

    setSubmitted(submitted = true): void {
      this.isSubmitted = submitted;
      this.onStateChange();
    }

    override enable(options: StateOptions = {}): void {
      if (this.component?.disabled === true) return;
      super.enable({ ...options, sourceControl: this } as StateOptions);
    }

    override disable(options: StateOptions = {}): void {
      super.disable({ ...options, sourceControl: this } as StateOptions);
    }

    registerOnValueUpdate(key: object, callback: ValueUpdateCallback): void {
      this.onValueUpdate.set(key, callback);
    }

    removeOnValueUpdate(key: object): void {
      this.onValueUpdate.delete(key);
    }

    addDependencies(controls: readonly AbstractControl[]): void {
      this.dependencyManager.addDependencies(controls);
    }

    removeDependencies(): void {
      this.dependencyManager.removeDependencies();
    }

    updateDependencies(): void {
      this.dependencyManager.updateDependencies();
    }

    /**
     * Updates this control, then its ancestors, each with a wave of its own, then its dependents, depth first.
     * An ancestor that is updating its dependents is passed over when one of them, inside it, passes its change
     * up: it has taken in the change, and a second round would never end. A dependent that is as valid as before
     * tells its ancestors nothing: a thousand of them would each start a wave through all the others.
     */
    override updateValueAndValidity(options: ControlUpdateOptions = {}): void {
      const { onlySelf, emitEvent, updatedControls, sourceControl = this } = options;
      const { status } = this;
      const announce = emitEvent !== false && (hasListeners(this) || this.asyncValidator !== null);
      super.updateValueAndValidity({ onlySelf: true, emitEvent: announce, sourceControl } as StateOptions);
      if (onlySelf) return;
      if (!updatedControls || this.status !== status)
        this.parent?.updateValueAndValidity({ emitEvent, sourceControl } as StateOptions);
      if (updatedControls?.has(this) || (this.isUpdatingDependents && sourceControl !== this)) return;
      this.updateDependents(updatedControls ?? new Set(), emitEvent);
    }

    private onStateChange(): void {
      this.parentStates?.note(this);
      if (this.changes) untracked(() => this.changes.update((revision) => revision + 1));
    }

    private updateDependents(updatedControls: Set<AbstractControl>, emitEvent?: boolean): void {
      const wasUpdating = this.isUpdatingDependents;
      this.isUpdatingDependents = true;
      updatedControls.add(this);
      try {
        this.onValueUpdate.forEach((callback) => callback(updatedControls));
        for (const dependent of [...this.dependents]) {
          if (updatedControls.has(dependent)) continue;
          dependent.updateValueAndValidity({ emitEvent, updatedControls } as StateOptions);
        }
      } finally {
        this.isUpdatingDependents = wasUpdating;
      }
    }
  }
  return Linked;
}
