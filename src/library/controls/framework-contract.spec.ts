/*
 * Holds our controls against those of the framework by taking both through the same pseudo-random
 * steps. `buildTree` makes one tree from each set of factories; a step is picked once, applied to
 * both trees, and followed by a comparison of the state of their controls and of the events told
 * since the step before. The seed repeats a failing run exactly. Two further tests look at our
 * controls alone: whether a change reads the siblings, and when a group's value is a new object.
 */
import { AbstractControl, FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import { KnControl } from './kn-control';
import { KnControlArray } from './kn-control-array';
import { KnControlGroup } from './kn-control-group';

/**
 * Gives groups a rule that depends on their whole value. The root starts with 90 characters of
 * JSON and fails; `section` starts as `{"d":""}`, 8 characters, and passes.
 */
const tooLong = (control: AbstractControl) =>
  JSON.stringify(control.value).length > 60 ? { tooLong: true } : null;

interface Classes {
  control(value: unknown, disabled?: boolean): AbstractControl;
  group(controls: Record<string, AbstractControl>): FormGroup;
  array(controls: AbstractControl[]): FormArray;
}

const framework: Classes = {
  control: (value, disabled = false) => new FormControl({ value, disabled }, Validators.required),
  group: (controls) => new FormGroup(controls, tooLong),
  array: (controls) => new FormArray(controls, Validators.maxLength(3)),
};

const ours: Classes = {
  control: (value, disabled = false) => new KnControl(Validators.required, null, null, { value, disabled }),
  group: (controls) => new KnControlGroup(controls, null, tooLong),
  array: (controls) => new KnControlArray(controls, null, Validators.maxLength(3)),
};

/**
 * `plain` is a framework control in both trees, so our groups are also tried with a child that
 * isn't ours. `c` starts disabled, which keeps it out of the value of `section`, and `empty`
 * covers a group without children.
 */
function buildTree({ control, group, array }: Classes): FormGroup {
  return group({
    a: control('a'),
    b: control(null),
    plain: new FormControl(null, Validators.required),
    section: group({ c: control('c', true), d: control('') }),
    items: array([group({ e: control(1) }), group({ e: control(null) })]),
    empty: group({}),
  });
}

const childrenOf = (control: AbstractControl): AbstractControl[] =>
  Object.values((control as FormGroup).controls ?? {});
/**
 * Lists parents before their children: a fresh tree gives 13 controls, with the root at 0, `items`
 * at 7 and `empty` at 12. Both trees must list alike, as a control is matched with its counterpart
 * by its index.
 */
const allOf = (control: AbstractControl): AbstractControl[] => [
  control,
  ...childrenOf(control).flatMap(allOf),
];

const stateOf = (control: AbstractControl) => {
  const { value, status, errors, touched, dirty } = control;
  // `raw` includes disabled controls, which the `value` of an enabled group leaves out.
  return { value, raw: control.getRawValue(), status, errors, touched, dirty };
};

/**
 * The option means something else from step to step: `emitEvent`, `onlySelf`, or whether a new
 * control is disabled. A step that doesn't suit the kind of control picked does nothing, in both
 * trees.
 */
type Step = (control: AbstractControl, classes: Classes, option: boolean) => void;

const steps: Record<string, Step> = {
  setText: (control, _, emitEvent) => control instanceof FormControl && control.setValue('x', { emitEvent }),
  clear: (control, _, onlySelf) => control instanceof FormControl && control.setValue(null, { onlySelf }),
  disable: (control, _, onlySelf) => control.disable({ onlySelf }),
  enable: (control, _, emitEvent) => control.enable({ emitEvent }),
  touch: (control, _, onlySelf) => control.markAsTouched({ onlySelf }),
  untouch: (control) => control.markAsUntouched(),
  dirty: (control) => control.markAsDirty(),
  pristine: (control) => control.markAsPristine(),
  pending: (control, _, onlySelf) => control.markAsPending({ onlySelf }),
  fail: (control) => control.setErrors({ told: true }),
  reset: (control) => control.reset(),
  update: (control, _, onlySelf) => control.updateValueAndValidity({ onlySelf }),
  rules: (control, _, on) => control.setValidators(on ? Validators.required : null),
  patch: (control) =>
    control instanceof FormGroup && control.patchValue({ a: 'patched', section: { d: 'patched' } }),
  add: (control, { group, control: make }, emitEvent) => {
    if (control instanceof FormArray) control.push(group({ e: make('new') }), { emitEvent });
    // A group that already has `added` keeps that control, so repeated steps don't pile up new
    // ones.
    if (control instanceof FormGroup) control.addControl('added', make(null), { emitEvent });
  },
  remove: (control) => {
    if (control instanceof FormArray) control.removeAt(0);
    if (control instanceof FormGroup) control.removeControl(Object.keys(control.controls).at(-1)!);
  },
  replace: (control, { control: make }, disabled) => {
    if (control instanceof FormGroup) control.setControl('a', make('replaced', disabled));
  },
};

/** The same numbers at every run. */
function* randomNumbers(seed: number): Generator<number, never> {
  // The product stays below 2^53, so the arithmetic is exact. Seed 1 gives 48271 and then
  // 182605794; a seed of 0 would give 0 for ever.
  for (;;) yield (seed = (seed * 48271) % 2147483647);
}

describe('The controls, beside those of the framework', () => {
  it.each([1, 2, 3, 4, 5, 6, 7, 8])('have the same state and tell the same events (%i)', (seed) => {
    const random = randomNumbers(seed);
    const pick = (count: number) => random.next().value % count;
    const trees = [framework, ours].map((classes) => ({
      classes,
      root: buildTree(classes),
      told: [] as unknown[],
    }));
    for (const { root, told } of trees) {
      // Listens to the controls of the first tree alone. Those that steps add later are compared
      // by their state, not by their own events.
      allOf(root).forEach((control, index) => {
        control.valueChanges.subscribe((value) => told.push([index, value]));
        control.statusChanges.subscribe((status) => told.push([index, status]));
      });
    }
    const names = Object.keys(steps);
    for (let count = 0; count < 150; count++) {
      // Drawn once for both trees, before either is touched. The place is wrapped to the number of
      // controls at that moment: 20 among 13 controls means index 7.
      const [name, place, option] = [names[pick(names.length)], pick(100), pick(2) === 0];
      const [expected, actual] = trees.map(({ classes, root, told }) => {
        const controls = allOf(root);
        steps[name](controls[place % controls.length], classes, option);
        // The tree is listed again, because the step may have added or removed controls.
        // `splice(0)` empties the record, so the next step is compared by its own events.
        return { states: allOf(root).map(stateOf), told: told.splice(0) };
      });
      expect(actual, `step ${count}: ${name} of control ${place}, ${option}`).toEqual(expected);
    }
  });

  it('ask no other control of a group when one changes', () => {
    const [a, other] = [ours.control('a'), ours.control('b')];
    const group = new KnControlGroup({ section: new KnControlGroup({ a, other }) });
    // Set after the groups are built, so that reads during their construction don't count.
    const asked = vi.spyOn(other, 'status', 'get');
    a.markAsDirty();
    a.setValue(null);
    a.disable();
    a.enable();
    expect(asked).not.toHaveBeenCalled();
    expect(group.value).toEqual({ section: { a: null, other: 'b' } });
  });

  it('keep an earlier value of a group as it was', () => {
    const group = new KnControlGroup({ a: new KnControl(null, null, null, 1) });
    const before = group.value;
    group.get('a')!.setValue(2);
    expect(before).toEqual({ a: 1 });
    expect(group.value).toEqual({ a: 2 });
    // Without a change in between, two reads give the same object, not merely an equal one.
    expect(group.value).toBe(group.value);
  });
});
