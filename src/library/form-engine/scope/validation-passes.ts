import { AbstractControl, ValidatorFn } from '@angular/forms';
import { controlIterator } from '@library/foundation/forms/control-iterator';
import { KnControl } from '@library/controls/kn-control';
import { LinkedControl } from '@library/controls/linked-control';

/** Runs every rule of a tree anew: the last pass may have left some out. The user then sees what is wrong. */
export function validateTree(control: LinkedControl): boolean {
  const isValid = checkAll(treeOf(control));
  if (!isValid) control.setSubmitted();
  return isValid;
}

/**
 * Whether the tree is valid under other rules than its own. The user sees what these find wrong, and nothing of what
 * its own rules say, by which each control is judged again afterwards.
 */
export function validateTreeWith(
  control: LinkedControl,
  rulesOf: (control: AbstractControl) => ValidatorFn[] | undefined,
): boolean {
  const controls = treeOf(control);
  const former = controls.map(({ validator, submitted }) => ({ validator, submitted }));
  controls.forEach((each) => each.setValidators(rulesOf(each) ?? null));
  const isValid = checkAll(controls);
  const marks = controls.map((each, index) => each.invalid || former[index].submitted);
  controls.forEach((each, index) => each.setValidators(former[index].validator));
  checkAll(controls);
  // Parents first: they hand their mark down.
  for (let index = controls.length - 1; index >= 0; index--) controls[index].setSubmitted(marks[index]);
  return isValid;
}

/** The first control of the tree that is wrong, once the user was told so. */
export function findShownError(control: LinkedControl): LinkedControl | undefined {
  if (!control.invalid) return undefined;
  if (control.submitted && control.errors) return control;
  for (const child of childrenOf(control)) {
    const wrong = findShownError(child);
    if (wrong) return wrong;
  }
  return undefined;
}

/** The last is the control itself. */
const treeOf = (control: LinkedControl) => [...controlIterator(control)];

const childrenOf = (control: LinkedControl): LinkedControl[] =>
  Object.values((control as { controls?: Record<string, LinkedControl> }).controls ?? {});

function checkAll(controls: LinkedControl[]): boolean {
  const top = controls.at(-1)!;
  for (const each of controls) {
    // Inputs take an event of their control for an answer; the hosts of groups follow their state by events.
    each.updateValueAndValidity({ onlySelf: each !== top, emitEvent: !(each instanceof KnControl) });
  }
  return !top.invalid;
}
