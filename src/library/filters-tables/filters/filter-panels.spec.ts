/*
 * Mounts the row of chips and the drawer of inputs over one shared set of values and drives them
 * in a browser as a user would. Both take their entries from the same manager and send changes to
 * the host, which records each report and hands the new values back to both. A case starts with
 * show, opens the drawer where it needs the inputs, and then reads the chips, the reports or the
 * values of the host. The panels render and report late, so results are mostly awaited by polling.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Locator, page, userEvent } from 'vitest/browser';
import { DataSeed, FieldType } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import type { DataLoader } from '@library/data/loaders/data-loader';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { FilterType } from '@library/foundation/filters/filter-type';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { Drawer } from '@library/kit/drawer/drawer';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { FilterConfig } from './filter-config';
import { FilterDisplay } from './filter-display/filter-display';
import { FilterEntry, FilterValue, FilterValues } from './filter-entry';
import { FilterInputs } from './filter-inputs/filter-inputs';

@Component({
  selector: 'kn-test-filters',
  imports: [Drawer, FilterDisplay, FilterInputs, ModalContainer],
  template: `
    <kn-filter-display [manager]="manager" [value]="values()" (valueChange)="apply($event)" />
    <kn-drawer [(open)]="isOpen">
      <kn-filter-inputs [manager]="manager" [value]="values()" (valueChange)="apply($event)" />
    </kn-drawer>
    <kn-modal-container />
  `,
})
class TestFilters {
  /**
   * Starts without entries, which show adds. An empty object will do as the loader because the
   * cases hand over whole units, path included, and look none up by id.
   */
  readonly manager = new FilterConfig([], {} as HierarchyUnitLoader);
  readonly values = signal<FilterValues>({});
  readonly isOpen = signal(false);
  /**
   * Kept as texts, so that later changes to a reported object cannot alter what was recorded. The
   * order of the keys therefore counts when reports are compared.
   */
  readonly reported: string[] = [];

  apply(values: FilterValues): void {
    this.reported.push(JSON.stringify(values));
    // A signal ignores a value that is identical to its present one. The copy is a new object, so
    // both panels are told even if the same object comes back.
    this.values.set({ ...values });
  }
}

/**
 * Returns the host and not the fixture: no case calls detectChanges, so rendering is left to
 * automatic change detection and has to be waited for.
 */
function show(entries: FilterEntry[], values: FilterValues = {}): TestFilters {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: HierarchyUnitLoader, useValue: {} },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
    ],
  });
  const { componentInstance } = TestBed.createComponent(TestFilters);
  for (const entry of entries) componentInstance.manager.add(entry);
  componentInstance.values.set(values);
  return componentInstance;
}

/**
 * Fills a field without awaiting anything, so that two fields can change in the same turn.
 * Assigning the value fires no event by itself, hence the input event, which bubbles to reach
 * listeners further up as well.
 */
function enter(field: Locator, text: string): void {
  const input = field.element() as HTMLInputElement;
  input.value = text;
  input.dispatchEvent(new InputEvent('input', { bubbles: true }));
}

/**
 * Identifier and name differ only in case, as in sun and Sun, which shows in a chip or a
 * serialized text which of the two was used.
 */
const optionsOf = (...names: string[]) => names.map((name) => ({ identifier: name.toLowerCase(), name }));
/**
 * The identifier is also the label, so one text finds the field, its chip and its key in the
 * values.
 */
const entry = (type: FilterType, identifier: string, more?: Partial<FilterEntry>): FilterEntry => ({
  type,
  identifier,
  label: identifier,
  ...more,
});
/**
 * No translations are provided, so each key appears on the page as it stands. That is why the
 * constants serve to find elements and the expected chips contain filter_chip_from.
 */
const { FilterFromLabel: from, FilterToLabel: to } = CommonTK;
const removal = (text: string) => page.getByRole('button', { name: `${SharedTermsTK.ActionRemove} ${text}` });
/**
 * Reads the page anew at each call, so it is handed to expect.poll as a function and not as a
 * result.
 */
const chips = () =>
  [...document.querySelectorAll('kn-filter-display .kn-chip')].map((chip) => chip.textContent.trim());

/**
 * Id and display text are equal, so the same name is searched for, shown in the chip and
 * serialized.
 */
const people = ['Ann', 'Bo', 'Cy'].map((name): DataSeed => ({ _id: name, _display: name }));
const loader = {
  // The match respects case, and a missing text becomes the empty one, which every id includes, so
  // all three people are found.
  search: async (text?: string | null) => people.filter(({ _id }) => `${_id}`.includes(text ?? '')),
} as unknown as DataLoader;
/**
 * The path runs from the top down to the unit itself, which gives Port / Yard in full and Yard for
 * the leaf format.
 */
const yard = {
  id: 'y',
  label: 'Yard',
  path: [
    { id: 'p', label: 'Port' },
    { id: 'y', label: 'Yard' },
  ],
};

// A list gives one chip for each item and a range one for each end that is set; the end 0 counts
// as set. An amount of 1050 is shown as 10.5. What cannot be resolved is shown raw: the choice
// gone has no option, rain appears by its identifier although the value carries a name, and an
// unknown time zone leaves the timestamp unformatted.
it.each<[keyof typeof FilterType, FilterValue, string[], Partial<FilterEntry>?]>([
  ['Text', 'abc', ['x: abc']],
  ['TextArray', ['a', 'b'], ['x: a', 'x: b']],
  ['Number', 5.5, ['x: 5.5']],
  ['NumberRange', { from: 0 }, ['x filter_chip_from 0']],
  ['NumberRange', { from: 1, to: 2 }, ['x filter_chip_from 1', 'x filter_chip_to 2']],
  ['Cost', { amount: 1050, currency: 'AUD' }, ['x: $ 10.5']],
  ['Bool', 'true', ['x: Yes'], { options: [{ identifier: 'true', name: 'Yes' }] }],
  ['Choice', 'gone', ['x: gone']],
  ['OptionArray', optionsOf('Sun', 'Rain'), ['x: Sun', 'x: rain'], { options: optionsOf('Sun') }],
  ['HierarchyUnit', yard, ['x: Port / Yard']],
  ['HierarchyUnit', yard, ['x: Yard'], { format: 'leaf' }],
  ['User', people.slice(0, 2), ['x: Ann', 'x: Bo']],
  ['DateRange', { from: '2024-03-01' }, ['x filter_chip_from Fri 1 Mar, 2024']],
  ['Time', '15:30:00', ['x: 3:30 PM']],
  [
    'ZonedDatetime',
    { value: '2024-03-01T11:00:00.000+00:00', tz: 'Mars/Olympus' },
    ['x: 2024-03-01T11:00:00.000+00:00'],
  ],
])('shows a %s of %o as chips', async (type, value, texts, more) => {
  // The second filter holds an empty text, which counts as not set. The whole list is compared, so
  // a chip for y would fail the case.
  show([entry(FilterType[type], 'x', more), entry(FilterType.Text, 'y')], { y: '', x: value });
  await expect.poll(chips).toEqual(texts);
});

// The fourth column is the serialized text. A range is written as its two ends around a comma, so
// a lone start of 0 gives "0," and a lone end ",2024-03-01"; a zoned time adds its zone after a
// bar. Dates are typed with the day first and taken over on leaving the field by Tab. Two options
// are reached by their own labels and ticked with a space, while seven are searched through one
// field that bears the filter's label.
it.each<[keyof typeof FilterType, string, string, string, Partial<FilterEntry>?]>([
  ['Text', 'x', 'abc', 'abc'],
  ['TextArray', 'x', 'abc{Enter}', 'abc'],
  ['Number', 'x', '5.5', '5.5'],
  ['NumberRange', from, '0', '0,'],
  ['Cost', 'x', '10.5', '1050'],
  ['Date', 'x', '01/03/2024{Tab}', '2024-03-01'],
  ['Time', 'x', '3:30 PM{Tab}', '15:30:00'],
  ['Datetime', 'x', '01/03/2024 3:30 PM{Tab}', '2024-03-01T15:30:00'],
  ['ZonedDatetime', 'x', '01/03/2024 3:30 PM{Tab}', '2024-03-01T15:30:00.000+00:00|UTC'],
  ['DateRange', to, '01/03/2024{Tab}', ',2024-03-01'],
  ['TimeRange', from, '3:30 PM{Tab}', '15:30:00,'],
  ['DatetimeRange', from, '01/03/2024{Tab}', '2024-03-01,', { inputType: FieldType.Date }],
  ['ZonedDatetimeRange', to, '01/03/2024 3:30 PM{Tab}', ',2024-03-01T15:30:00.000+00:00|UTC'],
  ['Choice', 'Sun', ' ', 'sun', { options: optionsOf('Sun', 'Rain') }],
  ['OptionArray', 'Rain', ' ', 'rain', { options: optionsOf('Sun', 'Rain') }],
  ['OptionArray', 'x', 'f{Enter}', 'f', { options: optionsOf(...'ABCDEFG') }],
  ['DataSeed', 'x', 'Bo{Enter}', 'Bo', { loader }],
  ['User', 'x', 'Bo{Enter}', 'Bo', { loader }],
])('sets a %s by keyboard: "%s", %s', async (type, label, keys, text, more) => {
  const host = show([entry(FilterType[type], 'x', more)]);
  host.isOpen.set(true);
  // Without exact, the label x would also match longer labels that contain the letter.
  const field = page.getByLabelText(label, { exact: true }).first();
  await expect.element(field).toBeVisible();
  (field.element() as HTMLElement).focus();
  // The lookahead splits before {Enter} without consuming it: "Bo{Enter}" is typed as "Bo", then
  // waited for, then confirmed. Keys without {Enter} go in one piece and skip the wait.
  for (const part of keys.split(/(?=\{Enter\})/)) {
    await userEvent.keyboard(part);
    // Options are searched for once the typing pauses.
    if (keys.includes('{Enter}')) await new Promise((resolve) => setTimeout(resolve, 400));
  }
  // The chip appears only once the host holds the new value, so the check below, which does not
  // wait, reads a settled state.
  await expect.poll(chips).toHaveLength(1);
  expect(host.manager.serializeAll(host.values())).toEqual({ x: text });
});

it.each(['DataSeed', 'User'] as const)(
  'says when the search of a %s fails, and tries again',
  async (type) => {
    // Rejects every call until the implementation is replaced further down, so the failure lasts
    // however many searches the typing sets off.
    const search = vi.fn(loader.search).mockRejectedValue(new Error('Out of reach'));
    const host = show([entry(FilterType[type], 'x', { loader: { search } as unknown as DataLoader })]);
    host.isOpen.set(true);
    const field = page.getByLabelText('x', { exact: true }).first();
    await field.click();
    await userEvent.keyboard('Bo');
    // The search of the empty text has failed before.
    await expect.poll(() => search.mock.lastCall?.[0]).toBe('Bo');
    await expect.element(page.getByRole('status')).toHaveTextContent('Out of reach action_retry');
    // Has to come before the click on retry, or the repeated search would fail again and offer no
    // option.
    search.mockImplementation(loader.search);
    await page.getByRole('button', { name: SharedTermsTK.ActionRetry }).click();
    await page.getByRole('option', { name: 'Bo' }).click();
    await expect.poll(chips).toEqual(['x: Bo']);
    await expect
      .element(page.getByRole('button', { name: SharedTermsTK.ActionRetry }))
      .not.toBeInTheDocument();
  },
);

it.each<[keyof typeof FilterType, string]>([
  ['Date', 'x'],
  ['DateRange', from],
  ['ZonedDatetime', 'x'],
])('does not filter by today because an empty %s was pressed', async (type, label) => {
  const host = show([entry(FilterType[type], 'x')]);
  host.isOpen.set(true);
  const field = page.getByLabelText(label, { exact: true }).first();
  await field.click();
  await userEvent.keyboard('{Escape}{Tab}');
  await expect.element(field).toHaveValue('');
  // An undefined entry would pass here too, as toEqual ignores it; what must not appear is a date.
  expect(host.values()).toEqual({});
});

it('takes away one part after the other by keyboard', async () => {
  // Age comes first in the values but second among the entries, and its chip follows those of
  // Team: the entries decide the order.
  const host = show([entry(FilterType.User, 'Team'), entry(FilterType.NumberRange, 'Age')], {
    Age: { from: 5 },
    Team: [...people],
  });
  await removal('Team: Bo').click();
  // The focus has to move to the chip that follows, or the next Enter would remove nothing. From
  // Ann, Bo and Cy, taking away Bo leads to Cy, and taking away Cy leads on to the next filter.
  await expect.element(removal('Team: Cy')).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.element(removal('Age filter_chip_from 5')).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(chips).toEqual(['Team: Ann']);
  // Age is missing altogether: a range that has lost its last end is reported as not set, not as
  // an empty object.
  expect(host.reported.at(-1)).toBe(JSON.stringify({ Team: people.slice(0, 1) }));
});

it('reports what was edited once, after a pause or as soon as the drawer closes', async () => {
  const host = show([entry(FilterType.Text, 'Name'), entry(FilterType.NumberRange, 'Age')], { Name: 'Ann' });
  const name = page.getByRole('textbox', { name: 'Name' });
  host.isOpen.set(true);
  const age = page.getByRole('group', { name: 'Age' }).getByLabelText(CommonTK.FilterToLabel);
  await expect.element(age).toBeVisible();
  // In one go: a busy machine takes longer for two fields than the pause lasts.
  enter(name, 'Bo');
  enter(age, '7');
  // The whole list is compared. A separate report for each field would put one with only the new
  // name first, and the list could then never match.
  await expect.poll(() => host.reported).toEqual(['{"Name":"Bo","Age":{"to":7}}']);

  await page.getByRole('button', { name: SharedTermsTK.ActionClearAll }).click();
  await expect.element(name).toHaveValue('');
  await userEvent.fill(name, 'Cy');
  await userEvent.keyboard('{Escape}');
  // Read without polling, so closing the drawer with Escape must report at once. Age is absent
  // because everything was cleared before.
  expect(host.reported.at(-1)).toBe('{"Name":"Cy"}');
});

// The text 45/45/2024 is no date and so never becomes a value. Clearing must therefore reach the
// field's own text, although the value is unset both before and after.
it('clears also what could not be read', async () => {
  const host = show([entry(FilterType.Date, 'Due')], {});
  host.isOpen.set(true);
  const due = page.getByRole('textbox', { name: 'Due' });
  await userEvent.fill(due, '45/45/2024');
  await userEvent.tab();
  await expect.element(due).toHaveValue('45/45/2024');
  await page.getByRole('button', { name: SharedTermsTK.ActionClearAll }).click();
  await expect.element(due).toHaveValue('');
});

// Hail is not among the options of Sky, and Sea has no options at all. Were they left out, a
// filter would apply that nothing in the drawer shows.
it('shows what it filters by also where that is no longer offered', async () => {
  const host = show(
    [entry(FilterType.Choice, 'Sky', { options: optionsOf('Sun') }), entry(FilterType.OptionArray, 'Sea')],
    { Sky: 'Hail', Sea: optionsOf('Rough') },
  );
  host.isOpen.set(true);
  await expect.element(page.getByRole('radio', { name: 'Hail' })).toBeChecked();
  await expect.element(page.getByRole('checkbox', { name: 'Rough' })).toBeChecked();
});

it('sets a choice, and takes it back', async () => {
  const host = show([
    entry(FilterType.Choice, 'Sky', { options: optionsOf('Sun', 'Rain') }),
    entry(FilterType.Choice, 'None'),
  ]);
  host.isOpen.set(true);
  await page.getByText('Rain').click();
  await expect.poll(chips).toEqual(['Sky: Rain']);
  // Without exact, buttons whose name merely contains this text would match as well.
  await page.getByRole('button', { name: SharedTermsTK.ActionClear, exact: true }).click();
  await expect.poll(chips).toEqual([]);
  await expect.element(page.getByText(CommonTK.ChoiceNoOptionsAvailable)).toBeVisible();
});
