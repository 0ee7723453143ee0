import { AbstractControl } from '@angular/forms';
import { ChildStates } from './child-states';
import { ControlClass, ControlUpdateOptions, LinkedControl, linkedControl } from './linked-control';

const isLinked = (control: AbstractControl): control is LinkedControl => 'parentStates' in control;

type Children = Record<string, AbstractControl> | AbstractControl[];

interface LazyValue {
  controls: Children;
  disabled: boolean;
  /** Null when it is out of date. */
  latestValue: unknown;
}

/** The values of the enabled children, or of all when none is enabled. */
function composeValue({ controls, disabled }: LazyValue): unknown {
  const members = Object.entries(controls)
    .filter(([, child]) => child.enabled || disabled)
    .map(([name, child]) => [name, child.value]);
  return Array.isArray(controls) ? members.map(([, value]) => value) : Object.fromEntries(members);
}

const lazyValue: PropertyDescriptor & ThisType<LazyValue> = {
  get() {
    return (this.latestValue ??= composeValue(this));
  },
  set(value) {
    this.latestValue = value;
  },
};

/**
 * A group or an array whose updates cost the same however many children it has: the children tell their states
 * instead of being asked, and the value is composed when somebody reads it. The members that begin with an
 * underscore take the place of the framework's; should it rename its own, updates are slower and still right.
 */
export function parentControl<Base extends ControlClass<AbstractControl & { controls: Children }>>(
  FrameworkParent: Base,
): Base & ControlClass<LinkedControl> {
  abstract class Parent extends linkedControl(FrameworkParent) {
    declare private latestValue: unknown;
    declare private childStates: ChildStates;
    /** Children of the framework's own classes, or that now tell another group. */
    declare private silentChildren: AbstractControl[];

    override setSubmitted(submitted = true): void {
      super.setSubmitted(submitted);
      this.linkedChildren().forEach((child) => child.setSubmitted(submitted));
    }

    override updateDependencies(): void {
      super.updateDependencies();
      this.linkedChildren().forEach((child) => child.updateDependencies());
    }

    override updateValueAndValidity(options: ControlUpdateOptions = {}): void {
      // Adding and removing children ends with an update that no other control asked for.
      if (!options.sourceControl && !options.updatedControls) this.gatherChildStates();
      super.updateValueAndValidity(options);
    }

    private linkedChildren(): LinkedControl[] {
      return Object.values(this.controls).filter(isLinked);
    }

    private gatherChildStates(): void {
      this.childStates = new ChildStates();
      this.silentChildren = [];
      for (const child of Object.values(this.controls)) {
        this.childStates.note(child);
        if (isLinked(child) && child.parent === (this as unknown)) child.parentStates = this.childStates;
        else this.silentChildren.push(child);
      }
    }

    private currentStates(): ChildStates {
      this.silentChildren.forEach((child) => this.childStates.note(child));
      return this.childStates;
    }

    protected _updateValue(): void {
      if (!('latestValue' in this)) Object.defineProperty(this, 'value', lazyValue);
      this.latestValue = null;
    }

    protected _allControlsDisabled(): boolean {
      return !this.currentStates().enabled.size && (Object.keys(this.controls).length > 0 || this.disabled);
    }

    protected _anyControlsHaveStatus(status: 'INVALID' | 'PENDING'): boolean {
      const { invalid, pending } = this.currentStates();
      return (status === 'INVALID' ? invalid : pending).size > 0;
    }

    protected _anyControlsDirty(): boolean {
      return this.currentStates().dirty.size > 0;
    }

    protected _anyControlsTouched(): boolean {
      return this.currentStates().touched.size > 0;
    }
  }
  return Parent;
}
