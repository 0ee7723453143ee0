import { AbstractControl, ValidatorFn } from '@angular/forms';
import { controlIterator } from '@library/foundation/forms/control-iterator';
import { KnControl } from '@library/controls/kn-control';
import { LinkedControl } from '@library/controls/linked-control';

/** Runs every rule of a tree anew, children first: the last pass may have left some out. */
export function validateTree(control: AbstractControl): boolean {
  for (const each of controlIterator(control)) update(each, each !== control);
  return !control.invalid;
}

/**
 * Whether the tree is valid under other rules than its own. Each control then has its own rules back, but keeps the
 * outcome until its next update.
 */
export function validateTreeWith(
  control: AbstractControl,
  rulesOf: (control: AbstractControl) => ValidatorFn[] | undefined,
): boolean {
  const controls = [...controlIterator(control)] as LinkedControl[];
  const ownRules = controls.map(({ validator }) => validator);
  for (const each of controls) {
    const rules = rulesOf(each);
    each.setValidators(rules ?? null);
    if (rules) each.setSubmitted();
    else each.markAsUntouched();
    update(each, each !== control);
  }
  const isValid = !control.invalid;
  controls.forEach((each, index) => each.setValidators(ownRules[index]));
  return isValid;
}

/** Inputs take an event of their control for an answer; the hosts of groups follow their state by events. */
function update(control: AbstractControl, onlySelf: boolean): void {
  control.updateValueAndValidity({ onlySelf, emitEvent: !(control instanceof KnControl) });
}
