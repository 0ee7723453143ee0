/*
 * Checks that loose entries become control trees and that controls can be taken out again. One
 * builder without state serves every case, and values, errors and links are read from the finished
 * controls. The last case sets parent links by hand, to reach errors that a consistent tree
 * doesn't raise.
 */
import { Validators } from '@angular/forms';
import { KnControl } from './kn-control';
import { KnControlArray } from './kn-control-array';
import { KnControlGroup } from './kn-control-group';
import { KnFormBuilder } from './kn-form-builder';

describe('KnFormBuilder', () => {
  const builder = new KnFormBuilder();

  it('turns values, lists and controls into the children of a group', () => {
    const ready = builder.control('ready');
    const group = builder.group({
      ready,
      value: 1,
      ruled: [null, Validators.required],
      off: [{ value: 2, disabled: true }],
      nothing: undefined,
    });
    expect(group.get('ready')).toBe(ready);
    // The disabled `off` is left out of the value, and undefined became null through the default
    // of the control's constructor.
    expect(group.value).toEqual({ ready: 'ready', value: 1, ruled: null, nothing: null });
    expect(group.get('ruled')!.invalid).toBe(true);
    expect(group.get('off')!.disabled).toBe(true);
  });

  it('takes the rules of a group under their newer or older names', () => {
    const fail = () => ({ message: 'no' });
    expect(builder.group({}, { validators: fail }).errors).toEqual({ message: 'no' });
    expect(builder.group({}, { validator: [fail] }).errors).toEqual({ message: 'no' });
    // The mere presence of `updateOn` selects the newer names, so `validator` is not read.
    expect(builder.group({}, { updateOn: 'blur', validator: fail }).errors).toBeNull();
    const source = builder.control();
    expect(builder.group({}, { options: { deps: [source] } }).dependencies).toEqual([source]);
  });

  it('takes a control out of its group or array', () => {
    const [a, b, alone] = [builder.control(1), builder.control(2), builder.control(3)];
    const group = builder.group({ a, items: builder.array([b, 4]) });
    expect([a, b, alone].map((control) => builder.detach(control))).toEqual([true, true, false]);
    expect(group.value).toEqual({ items: [4] });
  });

  it('refuses a control that its parent does not hold', () => {
    const stray = new KnControl();
    // This sets only the link upwards. The parent needs a child of its own, because `detach`
    // returns false for an empty one without searching.
    stray.setParent(new KnControlArray([new KnControl()]));
    expect(() => builder.detach(stray)).toThrow('removeControl: control not found in parent FormArray');
    stray.setParent(new KnControlGroup({ a: new KnControl() }));
    expect(() => builder.detach(stray)).toThrow('removeControl: control not found in parent FormGroup');
  });
});
