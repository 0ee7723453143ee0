import { LinkedControl, ValueUpdateCallback } from '@library/controls/linked-control';

/** Follows the updates of controls, all of them until one release. */
export class ControlListeners {
  private readonly controls = new Set<LinkedControl>();

  /** Of several callbacks for one control the last counts. */
  listen(control: LinkedControl, callback: ValueUpdateCallback): void {
    control.registerOnValueUpdate(this, callback);
    this.controls.add(control);
  }

  release(): void {
    this.controls.forEach((control) => control.removeOnValueUpdate(this));
    this.controls.clear();
  }
}
