/*
 * Ticks boxes by their labels and compares what the input reports with what is shown as ticked.
 * The cases cover the forms an option can take, stored items that are no longer offered, the
 * limit, and a control that overrules a choice. No control is passed in, so the input works on its
 * own.
 */
import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { MultiChoice } from './multi-choice';

const box = (name: string) => page.getByRole('checkbox', { name, exact: true });
const press = (name: string) => page.getByText(name, { exact: true }).click();
/**
 * Reads the ticked labels in the order of the page, which also proves where a box stands.
 */
const ticked = () =>
  page
    .getByRole('checkbox', { checked: true })
    .elements()
    .map((element) => element.closest('label')!.textContent.trim());

/**
 * Sets the inputs before the first rendering and subscribes before anything is pressed, so the
 * reports hold the user's changes from the first on.
 */
async function open(inputs: Record<string, unknown>) {
  const fixture = TestBed.createComponent(MultiChoice);
  Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
  const reported: unknown[] = [];
  fixture.componentInstance.valueChange.subscribe((value) => reported.push(value));
  await fixture.whenStable();
  return { input: fixture.componentInstance, reported };
}

describe('kn-multi-choice', () => {
  const [mason, joiner] = [
    { id: 1, name: 'Mason', value: 'M' },
    { id: 2, name: 'Joiner', value: 'J' },
  ];
  const ids = [
    { id: 1, name: 'Mason' },
    { id: 2, name: 'Joiner' },
  ];

  it.each([
    ['texts', { options: ['Mason', 'Joiner'], value: ['Joiner'] }, ['Mason', 'Joiner']],
    ['values', { options: [mason, joiner], value: ['J'] }, ['M', 'J']],
    ['named values', { options: [mason, joiner], value: [2], valueProperty: 'id' }, [1, 2]],
    ['records', { options: ids, value: [ids[1]] }, ids],
    ['copies of records', { options: ids, value: [{ id: 2 }], trackBy: 'id' }, ids],
  ])('keeps %s in the order of the options', async (_, inputs, both) => {
    const { reported } = await open(inputs);
    expect(ticked()).toEqual(['Joiner']);
    await press('Mason');
    await press('Mason');
    await press('Joiner');
    // Joiner is ticked at the start. Mason is added and stands first, as in the options; then he
    // is taken away, and then Joiner, which leaves an empty list, not undefined.
    expect(reported).toEqual([both, both.slice(1), []]);
  });

  it('shows what is no longer offered in a box of its own, which can be taken back and given again', async () => {
    const { input } = await open({ options: ['Mason', 'Joiner'], value: ['Thatcher', 'Mason'] });
    // Thatcher is stored first but shown last: boxes of unknown items follow the options.
    expect(ticked()).toEqual(['Mason', 'Thatcher']);
    await press('Thatcher');
    await press('Joiner');
    await press('Mason');
    expect(input.value).toEqual(['Joiner']);
    // His box is still there although the value has lost him two steps earlier.
    await press('Thatcher');
    expect([input.value, ticked()]).toEqual([
      ['Joiner', 'Thatcher'],
      ['Joiner', 'Thatcher'],
    ]);
  });

  it('offers what is stored when it has no options', async () => {
    const { input } = await open({ value: ['Mason', 'Joiner'] });
    await press('Mason');
    expect([input.value, ticked()]).toEqual([['Joiner'], ['Joiner']]);
    // Mason comes back in front of Joiner, because his box has kept its place.
    await press('Mason');
    expect(input.value).toEqual(['Mason', 'Joiner']);
  });

  it.each([
    [['a'], false],
    [['a', 'b'], true],
    [['a', 'b', 'c'], true],
  ])('allows no more than two: with %j the next is disabled: %s', async (value, isDisabled) => {
    // The limit comes as text, as from a plain attribute. A value already beyond it is not cut:
    // all three stay ticked.
    await open({ options: ['a', 'b', 'c', 'd'], value, maxLength: '2' });
    const disabled = page.getByRole('checkbox', { disabled: true }).elements().length > 0;
    expect([disabled, ticked()]).toEqual([isDisabled, value]);
    // A ticked box must stay usable in a full list, or no choice could be changed.
    await expect.element(box('a')).toBeEnabled();
  });

  it('goes back when its control refuses a choice', async () => {
    const { input } = await open({ options: ['a', 'b'], value: ['a'] });
    // Sets the old value while the new one is still being set, so the browser's tick on b has to
    // be undone by the input.
    input.control.valueChanges.subscribe((value) => value!.length > 1 && input.control.setValue(['a']));
    await press('b');
    expect(ticked()).toEqual(['a']);
  });
});
