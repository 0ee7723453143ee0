/*
 * Drives the hierarchy inputs and their picker in a real browser, on the units that platformUnits
 * provides. A test opens an input with open, works the picker through press, choose and find, and
 * then compares the levels shown, the dialogs left and the values reported. Failures and delays
 * are brought about by spies on HierarchyUnitLoader. They are set after open, because the test
 * module can't be configured any more once something was injected from it.
 */
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ErrorType, KnRequestError } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { KnControl } from '@library/controls/kn-control';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { page, userEvent } from 'vitest/browser';
import { openInput } from '../testing/open-input';
import { HierarchyInput } from './hierarchy-input';
import { HierarchyList } from './hierarchy-list/hierarchy-list';
import { HierarchyMultiSelect } from './hierarchy-multi-select/hierarchy-multi-select';
import { HierarchyUnit } from './hierarchy-unit/hierarchy-unit';
import { HierarchyUnitSelector } from './hierarchy-unit-selector/hierarchy-unit-selector';
import { platformUnits, stored } from './testing/platform-units';

const { ActionAdd, ActionClear, ActionClose, ActionEdit, ActionRemove, ActionRetry, ActionSave } =
  SharedTermsTK;
/**
 * Units in the shape the inputs report, named by their ids from the top down: choosing North Quay
 * and then Pier A reports pierA.
 */
const pierA = stored('quay', 'pier-a');
const pierB = stored('quay', 'pier-b');
const berth1 = stored('quay', 'pier-a', 'berth-1');
const workshop = stored('yard', 'workshop');

const box = (label: string) => page.getByRole('combobox', { name: label });
const button = (name: string) => page.getByRole('button', { name, exact: false });
const dialogs = () => page.getByRole('dialog').elements().length;
/**
 * Names match in part, so several buttons may fit, on the page and in the dialog; the last one is
 * pressed.
 */
const press = (name: string) => button(name).last().click();
/**
 * Reads the picker's levels from the top down, without the first combobox, which is the search. A
 * locked level stands in brackets and an open one without a choice is empty: below the ceiling
 * North Quay, with nothing chosen, this gives ['(North Quay)', ''].
 */
const levels = () =>
  page
    .getByRole('combobox')
    .elements()
    .slice(1)
    .map((element) => element as HTMLInputElement)
    .map(({ value, disabled }) => (disabled ? `(${value})` : value));

async function choose(level: string, unit: string) {
  await box(level).click();
  await page.getByRole('option', { name: unit, exact: true }).click();
}

/**
 * The name needs to match only in part, because a found unit is offered with its whole way, such
 * as "North Quay / Pier A / Berth 1".
 */
async function find(name: string) {
  await box(CommonTK.SearchUnitLabel).fill(name);
  await page.getByRole('option', { name, exact: false }).click();
}

/** Until it calls what this answers. */
function holdUnits(): () => void {
  const loader = TestBed.inject(HierarchyUnitLoader);
  const { promise, resolve } = Promise.withResolvers<void>();
  // Bound before the spy replaces it; otherwise the mock would end up calling itself. Calls made
  // after the release pass straight on, as the promise is already fulfilled.
  const getUnit = loader.getUnit.bind(loader);
  vi.spyOn(loader, 'getUnit').mockImplementation((id) => promise.then(() => getUnit(id)));
  return resolve;
}

/**
 * The providers must be complete before the component is created, hence the wait. Inputs given by
 * a test override the label.
 */
async function open<Input extends HierarchyInput<unknown>>(type: Type<Input>, inputs: object = {}) {
  TestBed.configureTestingModule({ providers: await platformUnits() });
  return openInput<Input>(type, { label: 'Where', ...inputs });
}

describe('kn-hierarchy-unit', () => {
  // Lets a unit be saved that still has others below it, such as Pier A with its berths.
  const any = { selectLeafsOnly: false };

  it('leads down the levels to a unit', async () => {
    const { reported } = await open(HierarchyUnit, any);
    await press(ActionAdd);
    await choose('Area', 'North Quay');
    await choose('Pier', 'Pier A');
    // The empty third level offers the berths, but needn't be filled here.
    await expect.poll(levels).toEqual(['North Quay', 'Pier A', '']);
    await press(ActionSave);
    expect(reported).toEqual([pierA]);
    await expect.element(page.getByText('North Quay / Pier A')).toBeVisible();
    await expect.element(button(ActionEdit)).toHaveFocus();
  });

  it('takes only the end of a way where it must', async () => {
    const { reported } = await open(HierarchyUnit);
    await press(ActionAdd);
    await choose('Area', 'North Quay');
    // North Quay still has piers below it, so the save is refused and the picker stays open for
    // the rest of the way.
    await press(ActionSave);
    await expect.element(page.getByText(CommonTK.SelectLeafUnitMessage)).toBeVisible();
    await choose('Pier', 'Pier B');
    await press(ActionSave);
    expect(reported).toEqual([pierB]);
  });

  it('goes back when a level is cleared, or all is', async () => {
    const { reported } = await open(HierarchyUnit, { ...any, value: berth1 });
    await press(ActionEdit);
    await expect.poll(levels).toEqual(['North Quay', 'Pier A', 'Berth 1']);
    await userEvent.clear(box('Pier'));
    // Clearing a level also drops those below it: Berth 1 goes with Pier A, and the choice falls
    // back to North Quay.
    await expect.poll(levels).toEqual(['North Quay', '']);
    await press(ActionSave);
    expect(reported).toEqual([stored('quay')]);
    await press(ActionEdit);
    // Clear reports at once, without a save, and what it reports is undefined.
    await press(ActionClear);
    expect(reported).toEqual([stored('quay'), undefined]);
  });

  it('leaves a stored unit as it is when it is only looked at', async () => {
    // The label differs from the one the platform has, so a picker that wrote back the unit it had
    // read would be noticed.
    const value = { ...berth1, label: 'Former name' };
    const { input, reported } = await open(HierarchyUnit, { ...any, value });
    for (const leave of [() => press(ActionClose), () => userEvent.keyboard('{Escape}')]) {
      await press(ActionEdit);
      await expect.poll(levels).toEqual(['North Quay', 'Pier A', 'Berth 1']);
      await leave();
      // The next round has to wait for this, since openPicker ignores a press while the last
      // picker is still open.
      await expect.poll(dialogs).toBe(0);
    }
    expect([input.value, reported, input.control.touched]).toEqual([value, [], false]);
  });

  it('stays below its ceiling, also after a choice elsewhere', async () => {
    const { reported } = await open(HierarchyUnit, { ...any, ceiling: 'quay', value: workshop });
    await press(ActionEdit);
    // Workshop lies in the Yard, outside the ceiling, so the picker shows only the locked North
    // Quay and an empty level.
    await expect.poll(levels).toEqual(['(North Quay)', '']);
    await press(ActionSave);
    await expect.element(page.getByText(CommonTK.SelectSelectableUnitMessage)).toBeVisible();
    await choose('Pier', 'Pier A');
    await userEvent.clear(box('Pier'));
    await expect.poll(levels).toEqual(['(North Quay)', '']);
    await press(ActionSave);
    // The message differs from the one above: there the value from elsewhere still stood and was
    // refused, here a choice was made and cleared, so a value is missing.
    await expect.element(page.getByText(SharedTermsTK.ValidatorValueRequired)).toBeVisible();
    await choose('Pier', 'Pier A');
    await press(ActionSave);
    expect(reported).toEqual([pierA]);
  });

  it('holds a press up for a text that was typed and not picked', async () => {
    const { reported } = await open(HierarchyUnit, { ...any, value: pierB });
    await press(ActionEdit);
    await box('Pier').fill('Pier A');
    await expect.element(page.getByRole('option')).toBeVisible();
    // Escape closes only the list of options; the dialog is still counted below.
    await userEvent.keyboard('{Escape}');
    await press(ActionSave);
    await expect.element(page.getByText(CommonTK.SearchNothingChosenMessage).first()).toBeVisible();
    expect(dialogs()).toBe(1);
    // Once the level itself says so, the next press goes through.
    const note = page.getByRole('status').filter({ hasText: CommonTK.SearchNothingChosenMessage });
    await expect.element(note).toBeVisible();
    await press(ActionSave);
    await expect.poll(dialogs).toBe(0);
    // The typed text was never picked, so Pier B stays and there is nothing to report.
    expect(reported).toEqual([]);
  });

  it('finds a unit by its name, also after a search that has failed', async () => {
    const { reported } = await open(HierarchyUnit, { value: workshop });
    const search = vi.spyOn(TestBed.inject(HierarchyUnitLoader), 'search');
    // Only the first search fails; the retry reaches the real loader.
    search.mockRejectedValueOnce(new Error('Out of reach'));
    await press(ActionEdit);
    await expect.element(box(CommonTK.SearchUnitLabel)).toHaveFocus();
    await userEvent.keyboard('berth');
    await expect.element(page.getByText('Out of reach', { exact: false })).toBeVisible();
    await press(ActionRetry);
    await page.getByRole('option', { name: 'North Quay / Pier A / Berth 1' }).click();
    await expect.poll(levels).toEqual(['North Quay', 'Pier A', 'Berth 1']);
    await press(ActionSave);
    expect(reported).toEqual([berth1]);
  });

  it('tells of a unit that is gone, and lets another be chosen', async () => {
    // The path names a pier that the platform doesn't have, so the picker can't show the stored
    // unit and says so until another is chosen.
    const { reported } = await open(HierarchyUnit, { ...any, value: stored('quay', 'pier-c') });
    await press(ActionEdit);
    const message = page.getByText(CommonTK.HierarchySelectorInvalidConfigurationMessage);
    await expect.element(message).toBeVisible();
    await choose('Area', 'Yard');
    await expect.element(message).not.toBeInTheDocument();
    await press(ActionSave);
    expect(reported).toEqual([stored('yard')]);
  });

  // Each row gives a ceiling, a value and the levels expected for them. In the last one the
  // ceiling is the root under its own id. No unit's path holds that id, so it has to be recognised
  // as the root for Workshop to count as lying below it.
  it.each([
    ['elsewhere', 'quay', workshop, ['(North Quay)', '']],
    ['gone', undefined, stored('quay', 'pier-c'), ['']],
    ['below the root, by its own id', 'harbour-works', workshop, ['Yard', 'Workshop']],
  ])('keeps a unit that is only shown: %s', async (_, ceiling, value, shown) => {
    TestBed.configureTestingModule({ providers: await platformUnits() });
    const inputs = { ceiling, control: new KnControl(null, null, null, value) };
    const { input, reported } = await openInput(HierarchyUnitSelector, inputs);
    await expect.poll(levels).toEqual(shown);
    // Showing a value must not write it back, even where the levels can't represent it: it stays
    // the same, the control stays clean and nothing is reported.
    expect([input.value, input.control.dirty, reported]).toEqual([value, false, []]);
  });

  it('offers to try again when the first level can’t be read, also with a unit', async () => {
    const { reported } = await open(HierarchyUnit, { value: workshop });
    // Set before the picker opens, so the failure hits its first read; the retry then succeeds.
    vi.spyOn(TestBed.inject(HierarchyUnitLoader), 'getUnit').mockRejectedValueOnce(new TypeError('No'));
    await press(ActionEdit);
    await expect.element(page.getByText(CommonTK.HierarchySelectorLoadErrorMessage)).toBeVisible();
    expect(levels()).toEqual([]);
    await press(ActionRetry);
    await expect.poll(levels).toEqual(['Yard', 'Workshop']);
    await press(ActionSave);
    // The unit is the one that was stored, so saving it closes the picker without a report.
    expect(reported).toEqual([]);
    await expect.poll(dialogs).toBe(0);
  });

  it('leads to the unit that was found once it can be read', async () => {
    const { reported } = await open(HierarchyUnit, { value: workshop });
    await press(ActionEdit);
    await expect.poll(levels).toEqual(['Yard', 'Workshop']);
    // Set only once the levels stand, so that the failure hits the unit found by the search and
    // not the stored one.
    vi.spyOn(TestBed.inject(HierarchyUnitLoader), 'getUnit').mockRejectedValueOnce(new TypeError('No'));
    await box(CommonTK.SearchUnitLabel).fill('berth 1');
    await page.getByRole('option', { name: 'Berth 1', exact: false }).click();
    await expect.element(page.getByText(CommonTK.HierarchySelectorLoadErrorMessage)).toBeVisible();
    await press(ActionSave);
    // A unit that couldn't be read can't be saved, and the picker doesn't quietly fall back to
    // Workshop.
    await expect.element(page.getByText(CommonTK.SelectSelectableUnitMessage)).toBeVisible();
    await press(ActionRetry);
    await press(ActionSave);
    await expect.poll(dialogs).toBe(0);
    expect(reported).toEqual([berth1]);
  });

  it('offers to try again when the units can’t be read', async () => {
    await open(HierarchyUnit);
    const loader = TestBed.inject(HierarchyUnitLoader);
    vi.spyOn(loader, 'getUnit').mockRejectedValueOnce(new TypeError('Failed to fetch'));
    // Two failures in a row: getUnit fails when the picker opens, getChildren when the options of
    // the first level are read after the retry.
    vi.spyOn(loader, 'getChildren').mockRejectedValueOnce(new KnRequestError('No', ErrorType.Forbidden));
    await press(ActionAdd);
    await expect.element(page.getByText(CommonTK.HierarchySelectorLoadErrorMessage)).toBeVisible();
    await press(ActionRetry);
    await box('Area').click();
    await expect.element(page.getByText(SharedTermsTK.ErrorForbidden)).toBeVisible();
    await expect.element(page.getByRole('option')).not.toBeInTheDocument();
  });

  it('keeps half a choice when the next level comes late', async () => {
    await open(HierarchyUnit);
    await press(ActionAdd);
    await choose('Area', 'North Quay');
    const getChildren = vi.spyOn(TestBed.inject(HierarchyUnitLoader), 'getChildren');
    getChildren.mockRejectedValueOnce(new KnRequestError('Out of reach', ErrorType.Connection));
    await box('Pier').click();
    const message = page.getByText('Out of reach');
    await expect.element(message).toBeVisible();
    // The browser's sign that the connection is back; it has to start the read again without a
    // press on retry.
    dispatchEvent(new Event('online'));
    await expect.element(message).not.toBeInTheDocument();
    await expect.element(page.getByRole('option', { name: 'Pier A' })).toBeVisible();
    expect(levels()).toEqual(['North Quay', '']);
  });

  it('keeps a choice that is made while an earlier one still loads', async () => {
    const { reported } = await open(HierarchyUnit, any);
    await press(ActionAdd);
    await box('Area').click();
    const resolve = holdUnits();
    await find('berth 1');
    await choose('Area', 'Yard');
    resolve();
    // Gives the late answer time to do harm. Without the pause the poll could pass on its first
    // look, before Berth 1 had a chance to replace the Yard.
    await new Promise((resolve) => setTimeout(resolve, 200));
    await expect.poll(levels).toEqual(['Yard', '']);
    await press(ActionSave);
    expect(reported).toEqual([stored('yard')]);
  });

  it('gives up a unit that still loads when its search is cleared', async () => {
    const { reported } = await open(HierarchyUnit, { value: workshop });
    await press(ActionEdit);
    await expect.poll(levels).toEqual(['Yard', 'Workshop']);
    const resolve = holdUnits();
    await find('berth 1');
    // Clearing the search drops the pending unit, so the save finds Workshop unchanged and reports
    // nothing, although Berth 1 can be read by then.
    await button(SharedTermsTK.SearchActionClear).first().click();
    resolve();
    await press(ActionSave);
    await expect.poll(dialogs).toBe(0);
    expect(reported).toEqual([]);
  });

  it('lets nothing be changed while it saves a unit that still loads', async () => {
    const { reported } = await open(HierarchyUnit, { value: workshop });
    await press(ActionEdit);
    await expect.poll(levels).toEqual(['Yard', 'Workshop']);
    const resolve = holdUnits();
    await find('berth 1');
    await press(ActionSave);
    // The save waits for the held unit, and meanwhile the fields lie in an inert part of the
    // dialog, out of reach for mouse and keyboard.
    await expect.poll(() => !!document.querySelector('[role=dialog] [inert] input')).toBe(true);
    resolve();
    await expect.poll(dialogs).toBe(0);
    expect(reported).toEqual([berth1]);
  });

  // Both rules refuse North Quay and allow Pier B below it. The first bars only the quay itself;
  // the second asks for a listed unit or one below it, and the quay lies above pier-b.
  it.each([
    [{ unselectableUnits: [{ id: 'quay' }] }, CommonTK.SelectSelectableUnitMessage],
    [{ matchOrDescendantsUnits: ['yard', 'pier-b'] }, CommonTK.SelectDescendantUnitMessage],
  ])('refuses a unit against the rule %j', async (rule, message) => {
    const { reported } = await open(HierarchyUnit, { ...any, ...rule });
    await press(ActionAdd);
    await choose('Area', 'North Quay');
    await press(ActionSave);
    await expect.element(page.getByText(message)).toBeVisible();
    await choose('Pier', 'Pier B');
    await press(ActionSave);
    expect(reported).toEqual([pierB]);
  });

  it('begins where several units meet', async () => {
    const { reported } = await open(HierarchyUnit, { ...any, preselected: ['berth-1', 'berth-2'] });
    await press(ActionAdd);
    // Both berths lie in Pier A, the deepest unit they share, so the picker starts there and it
    // can be saved without a further choice.
    await expect.poll(levels).toEqual(['North Quay', 'Pier A', '']);
    await press(ActionSave);
    expect(reported).toEqual([pierA]);
  });

  it('begins at its ceiling where that is preselected', async () => {
    await open(HierarchyUnit, { ...any, ceiling: 'quay', preselected: 'quay' });
    await press(ActionAdd);
    // The ceiling is no choice in itself: the level below it stays empty, and saving asks for a
    // value.
    await expect.poll(levels).toEqual(['(North Quay)', '']);
    await press(ActionSave);
    await expect.element(page.getByText(SharedTermsTK.ValidatorValueRequired)).toBeVisible();
  });
});

describe('kn-hierarchy-list', () => {
  const value = [pierA, pierB, workshop];

  it('adds, changes and removes units, each but once', async () => {
    const { input } = await open(HierarchyList, { value });
    await button(`${ActionEdit} North Quay / Pier B`).click();
    await expect.poll(levels).toEqual(['North Quay', 'Pier B']);
    await userEvent.clear(box('Pier'));
    await choose('Pier', 'Pier A');
    await press(ActionSave);
    // Pier A already has a row of its own, so it can't be chosen for a second one; Berth 1 below
    // it can, and takes the place of Pier B.
    await expect.element(page.getByText(CommonTK.SelectSelectableUnitMessage)).toBeVisible();
    await choose('Berth', 'Berth 1');
    await press(ActionSave);
    expect(input.value).toEqual([pierA, berth1, workshop]);
    // The name also fits the row of Berth 1, whose way begins the same; the first match is Pier A
    // itself.
    await button(`${ActionRemove} North Quay / Pier A`).first().click();
    await press(ActionAdd);
    // Clearing a new entry adds nothing, so the list still holds two units when the Yard is added.
    await press(ActionClear);
    await press(ActionAdd);
    await choose('Area', 'Yard');
    await press(ActionSave);
    expect(input.value).toEqual([berth1, workshop, stored('yard')]);
  });
});

describe('kn-hierarchy-multi-select', () => {
  it('opens the picker from its field, by mouse and by keyboard, one at a time, also for who has just typed', async () => {
    const { fixture, input } = await open(HierarchyMultiSelect, { value: [pierB] });
    const field = page.getByLabelText('Where').first();
    const before = document.createElement('input');
    // Gives the focus a fixed place to start from, ahead of the input, so that two tabs end on its
    // field.
    fixture.nativeElement.prepend(before);
    for (const reach of [() => field.click(), () => userEvent.keyboard('{Tab}{Tab}')]) {
      before.focus();
      // Typing just before must not keep the picker from opening when the field is reached.
      await userEvent.keyboard('Crane');
      await reach();
      await expect.poll(dialogs).toBe(1);
      await userEvent.keyboard('{Escape}');
      await expect.poll(dialogs).toBe(0);
      // The focus comes back to the field without opening the picker again; Enter does that below.
      await expect.element(field).toHaveFocus();
    }
    await userEvent.keyboard('{Enter}');
    await choose('Area', 'Yard');
    await choose('Building', 'Workshop');
    await press(ActionSave);
    expect(input.value).toEqual([pierB, workshop]);
    await button(ActionRemove).first().click();
    expect(input.value).toEqual([workshop]);
  });
});
