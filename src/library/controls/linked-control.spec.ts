/*
 * Pins down how a change travels between linked controls, which state they show and how their
 * dependencies are found and released. Most cases build a small tree, link controls across it,
 * change one and compare a log or the validity with what is expected. The order in such a log is
 * part of the contract, since callbacks and rules read what earlier steps have left behind. Rings
 * and ancestors as dependencies are covered because a wave must end there too.
 */
import { computed } from '@angular/core';
import { AbstractControl, FormControl, Validators } from '@angular/forms';
import { KnControl } from './kn-control';
import { KnControlArray } from './kn-control-array';
import { KnControlGroup } from './kn-control-group';
import { LinkedControl } from './linked-control';

const text = (value: unknown = null) => new KnControl(null, null, null, value);

/** Notes each time that one of the controls runs its callbacks. */
function follow(controls: Record<string, LinkedControl>): string[] {
  const log: string[] = [];
  for (const [name, control] of Object.entries(controls)) {
    // The log doubles as the key, so a second log on the same control would not replace this
    // callback.
    control.registerOnValueUpdate(log, () => log.push(name));
  }
  return log;
}

describe('An update of a control', () => {
  it('reaches its ancestors from the root down, then its callbacks, then its dependents depth first', () => {
    const [a, b, c, d] = [text(), text(), text(), text()];
    const section = new KnControlGroup({ a });
    const root = new KnControlGroup({ section, b, c, d });
    b.addDependencies([a]);
    d.addDependencies([a]);
    c.addDependencies([b]);
    const log = follow({ a, b, c, d, section, root });
    a.setValue(1);
    // Ancestors finish before `a` runs its own callbacks. `b` was linked to `a` before `d`, and
    // its dependent `c` is served before the wave returns to `d`. The root appears once, because
    // dependents whose status stays the same don't pass anything up.
    expect(log).toEqual(['root', 'section', 'a', 'b', 'c', 'd']);
  });

  it('tells each callback, in the order of their keys, what it has reached', () => {
    const [a, b] = [text(), text()];
    b.addDependencies([a]);
    const told: [string, boolean, boolean][] = [];
    const tell = (name: string) => (updated: Set<AbstractControl>) =>
      told.push([name, updated.has(a), updated.has(b)]);
    const [first, second] = [{}, {}];
    a.registerOnValueUpdate(first, tell('replaced'));
    a.registerOnValueUpdate(second, tell('second'));
    // Setting a key again replaces the callback but keeps its place in the map, so `first` still
    // runs ahead of `second`.
    a.registerOnValueUpdate(first, tell('first'));
    b.registerOnValueUpdate(first, tell('dependent'));
    a.setValue(1);
    expect(told).toEqual([
      ['first', true, false],
      ['second', true, false],
      ['dependent', true, true],
    ]);
    a.removeOnValueUpdate(second);
    a.setValue(2);
    expect(told.slice(3).map(([name]) => name)).toEqual(['first', 'dependent']);
  });

  it('stays with the control itself, or silent, when asked', () => {
    const [a, b] = [text(), text()];
    const root = new KnControlGroup({ a });
    b.addDependencies([a]);
    const log = follow({ a, b, root });
    a.valueChanges.subscribe(() => log.push('event'));
    a.setValue(1, { onlySelf: true });
    // With `onlySelf` the update returns before parents, callbacks and dependents; only the
    // framework's event is left. The splice also empties the log for the next step.
    expect(log.splice(0)).toEqual(['event']);
    a.setValue(2, { emitEvent: false });
    // `emitEvent: false` silences the event alone: callbacks and dependents still have to follow
    // the new value.
    expect(log).toEqual(['root', 'a', 'b']);
  });

  it('ends in a ring of dependencies', () => {
    const [a, b, c] = [text(), text(), text()];
    b.addDependencies([a]);
    c.addDependencies([b]);
    a.addDependencies([c]);
    const log = follow({ a, b, c });
    a.setValue(1);
    // `c` finds `a` already in the set of reached controls and passes it over, which closes the
    // ring.
    expect(log).toEqual(['a', 'b', 'c']);
  });

  it('ends where a control depends on its own ancestor, directly or by way of others', () => {
    const [a, b, total] = [text(1), text(2), text()];
    const section = new KnControlGroup({ a, b });
    const root = new KnControlGroup({ section, total });
    // The rule reads the value of the section, so `b` has to be checked again after the section
    // has taken in the new `a`.
    b.setValidators(() => (section.value.a > 5 ? { message: 'too much' } : null));
    b.addDependencies([section]);
    total.addDependencies([root]);
    a.addDependencies([total]);
    a.setValue(6);
    // With 6, `b` turns invalid while the section is updating its dependents. It passes that up,
    // and the section and the root take in the status, but the section doesn't start its
    // dependents again. With 5 the rule gives null, and the same path clears all three.
    expect([b, section, root].map((control) => control.valid)).toEqual([false, false, false]);
    a.setValue(5);
    expect([b, section, root].map((control) => control.valid)).toEqual([true, true, true]);
  });

  it('checks each line once for each list that a line of theirs changed', () => {
    let checks = 0;
    const total = text();
    // The rule counts its runs and always passes, so the status of a cost never changes and it has
    // nothing to tell its ancestors.
    const line = () => new KnControlGroup({ cost: new KnControl(() => (checks++, null), { deps: [total] }) });
    const lists = [1, 2, 3].map(() => new KnControlArray(Array.from({ length: 10 }, line)));
    new KnControlGroup({ total, ...Object.fromEntries(Object.entries(lists)) });
    total.addDependencies(lists);
    // Building the tree has already run the rule; only the checks caused by the next change count.
    checks = 0;
    lists[0].get('0.cost')!.setValue(1);
    // There are 30 costs behind the total, so one round is about 31 checks. The limit leaves room
    // for a few rounds, but not for each cost setting off the others.
    expect(checks).toBeLessThan(100);
  });

  it('checks every item against its own list', () => {
    const items = new KnControlArray([]);
    const root = new KnControlGroup({ items });
    const unique = (control: AbstractControl) =>
      items.value.filter((item: { name: string }) => item.name === control.value).length > 1
        ? { message: 'twice' }
        : null;
    // A name is checked before its list has the new value, so its first check compares with old
    // items. The dependency on the list brings the check that counts.
    const names = ['a', 'b', 'c'].map((value) => new KnControl(unique, { deps: [items] }, null, value));
    names.forEach((name) => items.push(new KnControlGroup({ name })));
    names[2].setValue('a');
    expect(names.map((name) => name.valid)).toEqual([false, true, false]);
    expect(root.valid).toBe(false);
    names[0].setValue('d');
    // The third name is still "a", yet it becomes valid, because the change of the list has it
    // checked again.
    expect(names.map((name) => name.valid)).toEqual([true, true, true]);
    expect(root.valid).toBe(true);
  });
});

describe('The state of a control', () => {
  it('stays disabled while its host is', () => {
    const [a, b] = [text(), text()];
    const group = new KnControlGroup({ a, b });
    a.component = { disabled: true };
    group.disable();
    // This returns at once because the host is disabled. Enabling the group below meets the same
    // refusal for `a`, while `b` comes back.
    a.enable();
    expect(a.disabled).toBe(true);
    group.enable();
    expect([a.disabled, b.disabled]).toEqual([true, false]);
  });

  it('shows its error once it is submitted or touched, while it is enabled', () => {
    // A control of the framework has no submitted flag, so the group must skip it when it hands
    // the flag down.
    const plain = new FormControl(null, Validators.required);
    const a = new KnControl(Validators.required);
    const items = new KnControlArray([new KnControlGroup({ a })]);
    const group = new KnControlGroup({ plain, items });
    expect(a.showError).toBe(false);
    group.setSubmitted();
    expect([a.submitted, items.submitted, a.showError, group.showError]).toEqual([true, true, true, true]);
    a.disable();
    expect(a.showError).toBe(false);
    a.enable();
    group.setSubmitted(false);
    expect(a.showError).toBe(false);
    a.markAsTouched();
    expect(a.showError).toBe(true);
  });

  it.each<[string, (control: KnControl) => void]>([
    ['value', (control) => control.setValue('new', { onlySelf: true, emitEvent: false })],
    ['errors', (control) => control.setErrors({ message: 'wrong' }, { emitEvent: false })],
    ['touched state', (control) => control.markAsTouched({ emitEvent: false })],
    ['submitted state', (control) => control.setSubmitted()],
    ['disabled state', (control) => control.disable({ onlySelf: true, emitEvent: false })],
  ])('announces its %s to whoever draws it', (_, change) => {
    const control = new KnControl(Validators.required);
    // The revision is the only signal read here. If a change did not raise it, the computed would
    // return the same cached array, and the comparison by identity below would fail.
    const drawn = computed(() => [control.revision(), control.value]);
    const before = drawn();
    change(control);
    expect(drawn()).not.toBe(before);
  });
});

describe('Dependencies', () => {
  it('given as paths are found once the control stands in its tree', () => {
    const total = new KnControl(null, { deps: ['../price', '$.count'] });
    const [price, count] = [text(), text()];
    const section = new KnControlGroup({ price, total });
    const root = new KnControlGroup({ section, count });
    // Paths are not resolved while the tree is still being built. `../price` leads to a sibling in
    // the section and `$.count` starts at the root.
    expect(total.dependencies).toEqual([]);
    root.updateDependencies();
    expect(total.dependencies).toEqual([price, count]);

    root.removeControl('count');
    section.removeControl('price');
    const log = follow({ total });
    total.updateDependencies();
    // Dependencies once found stay linked although their paths lead nowhere now, and looking again
    // does not count as an update.
    expect(total.dependencies).toEqual([price, count]);
    expect(log).toEqual([]);
  });

  it('are linked once and released together', () => {
    const [a, b, plain] = [text(), text(), new FormControl()];
    const control = text();
    control.addDependencies([a, b, plain, a]);
    control.addDependencies([a]);
    // A control of the framework may be a dependency too, though it keeps no list of dependents.
    expect(control.dependencies).toEqual([a, b, plain]);
    expect(a.dependents).toEqual([control]);
    control.removeDependencies();
    // Both sides of the link have to go, or `a` and `b` would go on updating a control that has
    // let go of them.
    expect([control.dependencies, a.dependents, b.dependents]).toEqual([[], [], []]);
  });
});
