import { AbstractControl } from '@angular/forms';
import { ControlPathAccessor } from './control-path-accessor';

/** Controls, or paths that name them from the control that depends on them. */
export type ControlDependencies = readonly (AbstractControl | string)[];

const dependentsOf = (control: AbstractControl): AbstractControl[] | undefined =>
  (control as { dependents?: AbstractControl[] }).dependents;

/** Keeps what a control depends on and the dependents of those controls in step. */
export class ControlDependencyManager {
  readonly dependencies: AbstractControl[] = [];
  private readonly controlAccessor: ControlPathAccessor;

  constructor(
    private readonly control: AbstractControl,
    private readonly deps?: ControlDependencies,
  ) {
    this.controlAccessor = new ControlPathAccessor(control);
    if (deps) this.addDependencies(this.getDependencies(deps));
  }

  addDependencies(controls: readonly AbstractControl[]): void {
    for (const dependency of controls) {
      if (this.dependencies.includes(dependency)) continue;
      dependentsOf(dependency)?.push(this.control);
      this.dependencies.push(dependency);
    }
  }

  removeDependencies(): void {
    for (const dependency of this.dependencies.splice(0)) {
      const dependents = dependentsOf(dependency);
      const index = dependents?.indexOf(this.control) ?? -1;
      if (index >= 0) dependents?.splice(index, 1);
    }
  }

  /** Resolves the paths anew, once the control stands in its tree; paths that find nothing change nothing. */
  updateDependencies(): void {
    const controls = this.getDependencies(this.deps);
    if (!controls.length) return;
    this.removeDependencies();
    this.addDependencies(controls);
    this.control.updateValueAndValidity();
  }

  getDependencies(deps: ControlDependencies = []): AbstractControl[] {
    return deps.flatMap((entry) => (typeof entry === 'string' ? this.controlAccessor.get(entry) : entry));
  }
}
