import { AbstractControl } from '@angular/forms';

/** Which children of a group are in a state that decides over the group's own. Only enabled ones count. */
export class ChildStates {
  readonly enabled = new Set<AbstractControl>();
  readonly invalid = new Set<AbstractControl>();
  readonly pending = new Set<AbstractControl>();
  readonly dirty = new Set<AbstractControl>();
  readonly touched = new Set<AbstractControl>();

  note(child: AbstractControl): void {
    const { enabled, status } = child;
    place(child, this.enabled, enabled);
    place(child, this.invalid, status === 'INVALID');
    place(child, this.pending, status === 'PENDING');
    place(child, this.dirty, enabled && child.dirty);
    place(child, this.touched, enabled && child.touched);
  }
}

function place(child: AbstractControl, children: Set<AbstractControl>, belongs: boolean): void {
  if (belongs) children.add(child);
  else children.delete(child);
}
