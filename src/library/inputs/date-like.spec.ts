/*
 * Drives the date, time and date-time fields in a real browser, the way a user does: by label,
 * button name and key presses. Nearly all tests go through `open`, which renders one field and
 * hands back the input and the list of values it reported, so a test can compare what is shown,
 * what is held and what was told to the outside. Stored values are wall-clock texts such as
 * 2024-03-31T02:58:45. The testing module is configured anew before each test, and a provider has
 * to be overridden before `open` creates the component.
 */
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { DeviceService } from '@library/foundation/device/device-service';
import { ModalService } from '@library/kit/modal/modal.service';
import { describeInTimeZones } from '@library/foundation/testing/time-zones';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { KnDate } from './date/date';
import { DateLike } from './date-like';
import { PROPOSES_NOW } from './date-input/proposes-now';
import { KnDatetime } from './datetime/datetime';
import { openInput } from './testing/open-input';
import { KnTime } from './time/time';

const field = () => page.getByLabelText('When', { exact: true });
/**
 * The exact name matters for the days of the calendar: without it "5" would also find "15" and
 * "25".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const press = (keys: string) => userEvent.keyboard(keys);
/**
 * Makes a control that has its value before a field is bound to it. Such a value reaches the field
 * through `updateSubscription`, not through the setter of `value`.
 */
const holding = (value: unknown) => new KnControl(null, null, null, value);

const open = (type: Type<DateLike>, inputs: Record<string, unknown> = {}) =>
  openInput(type, { label: 'When', ...inputs });

// No translations are loaded, so each key is shown as it is. That is why the tests can look for
// constants of the dictionaries as visible text and button names.
beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

// One test below fakes `Date`; without this, later tests would go on living in June 2024.
afterEach(() => vi.useRealTimers());

// The clocks of Rome skip the first of these times, those of Sydney the second.
describeInTimeZones('a saved time', () => {
  it.each([
    [KnDate, '2024-03-31'],
    [KnTime, '02:58:45'],
    [KnDatetime, '2024-03-31T02:58:45'],
    [KnDatetime, '2024-10-06T02:58:45'],
  ])('is the same after the field of a %o was opened, its picker used and left: %s', async (type, saved) => {
    // 02:58:45 lies off the grid of five minutes, so any rounding or dropping of seconds by the
    // picker would show up as a changed value.
    const { input, reported } = await open(type, { control: holding(saved), step: '300' });
    await field().click();
    await expect.element(button(CommonTK.DatePickerInputActionDone)).toBeVisible();
    await press('{Escape}{Tab}');
    await field().click();
    // Done hands back the text of the date it shows. As that equals the stored one, nothing is
    // reported and the control stays pristine.
    await button(CommonTK.DatePickerInputActionDone).click();
    expect([input.value, input.control.dirty, reported]).toEqual([saved, false, []]);
  });

  it('is typed as it is shown', async () => {
    const { input } = await open(KnDatetime);
    // 2:30 on this day is an hour that the clocks of Rome skip; going through a local timestamp
    // would move it to another hour.
    await userEvent.fill(field(), '31/03/2024 2:30 AM');
    expect(input.value).toBe('2024-03-31T02:30:00');
  });
});

describe('a date that is typed', () => {
  it('counts once it can be read, and stays to be put right while it can not', async () => {
    // The written format applies while the field is left alone; with the focus it changes to the
    // form in which a date is typed.
    const { input, reported } = await open(KnDate, { value: '2020-01-31', format: 'd MMMM yyyy' });
    await expect.element(field()).toHaveValue('31 January 2020');
    await field().click();
    await expect.element(field()).toHaveValue('31/01/2020');
    // Leaves "31/01/202", whose year is too short to be read, so the value stays at the last
    // readable date until the "1" makes it 2021.
    await press('{Backspace}');
    expect(input.value).toBe('2020-01-31');
    await press('1');
    expect(input.value).toBe('2021-01-31');
    await userEvent.fill(field(), '2022-02-28');
    await press('{Tab}');
    await expect.element(field()).toHaveValue('28 February 2022');

    // A year of two digits is refused. The text survives leaving the field, and the control turns
    // invalid while it still holds 2022-02-28.
    await userEvent.fill(field(), '1/2/20');
    await expect.element(page.getByText(CommonTK.DateInvalidErrorMessage).first()).toBeVisible();
    await press('{Tab}');
    await expect.element(field()).toHaveValue('1/2/20');
    expect([input.value, input.control.valid]).toEqual(['2022-02-28', false]);
    await userEvent.fill(field(), '1/2/2020');
    await press('{Tab}');
    await expect.element(field()).toHaveValue('1 February 2020');
    // Neither "31/01/202" nor "1/2/20" appears among the reports: a text that can't be read is not
    // reported as an empty value either.
    expect([input.control.valid, reported]).toEqual([true, ['2021-01-31', '2022-02-28', '2020-02-01']]);
  });

  // "10:20" could be morning or evening, so the message asks for the half of the day. "25:20" is
  // no time in either half and gets the general message.
  it.each([
    [KnTime, '10:20', CommonTK.HalfDayMissingErrorMessage],
    [KnDatetime, '5/3/2024 10:20', CommonTK.HalfDayMissingErrorMessage],
    [KnTime, '25:20', CommonTK.TimeInvalidErrorMessage],
  ])('tells what is missing: of a %o "%s"', async (type, text, message) => {
    await open(type);
    await userEvent.fill(field(), text);
    await press('{Escape}{Tab}');
    await expect.element(page.getByText(message)).toBeVisible();
  });

  it('gives way to a value from elsewhere', async () => {
    const { input } = await open(KnDate);
    await userEvent.fill(field(), 'n/a');
    await press('{Tab}');
    expect(input.control.valid).toBe(false);
    // The new value has to replace the unreadable text and also lift the error that this text had
    // caused.
    input.control.setValue('2020-01-31');
    await expect.element(field()).toHaveValue('31/01/2020');
    expect(input.control.valid).toBe(true);
  });

  it('takes the place of the present time, also where the keyboard came first', async () => {
    const { input: reached } = await open(KnDate);
    // Tab brings the focus and opens the picker, Escape closes it. The click after that meets a
    // field that already has the focus, and typing must still replace the proposed date instead of
    // adding to it.
    await press('{Tab}{Escape}');
    await field().click();
    await press('31/01/2020');
    expect(reached.value).toBe('2020-01-31');
    reached.control.setValue(null);
  });

  // Each number is the click count of one press: a single press, two separate ones, and one double
  // click.
  it.each([[1], [1, 1], [2]])(
    'takes the place of the present time, also pressed twice: %j',
    async (...presses) => {
      const { input } = await open(KnDatetime);
      // The press lands near the left edge, in the midst of the proposed text. A browser would
      // place the caret there or mark one word, and typing would then replace just a part.
      for (const clickCount of presses) await field().click({ clickCount, position: { x: 20, y: 10 } });
      await press('31/01/2020 2:30 PM');
      expect(input.value).toBe('2020-01-31T14:30:00');
    },
  );

  it('moves the open calendar', async () => {
    await open(KnDate, { value: '2020-01-31' });
    // The typed date reaches the open picker through its `value` signal, from which the pressed
    // day and the shown month are derived.
    await userEvent.fill(field(), '29/02/2024');
    await expect.element(button('29')).toHaveAttribute('aria-pressed', 'true');
    await expect.element(page.getByText(SharedTermsTK.DateFebruaryLabel).first()).toBeVisible();
  });
});

describe('the picker', () => {
  // Turning the month or year reports nothing. After "year +" the calendar shows 2021 while the
  // date is still in 2020, so the hour and PM are reported for 2020, and pressing 15 then moves
  // the date to 2021. Done repeats the last value and adds no report.
  it('reports each choice at once', async () => {
    const { reported } = await open(KnDatetime, { value: '2020-01-31T10:32:45' });
    await field().click();
    await button('month +').click();
    await button('15').click();
    await button('year +').click();
    await button(`${SharedTermsTK.TimeHourLabel} +`).click();
    await button('PM').click();
    await button('15').click();
    await button(CommonTK.DatePickerInputActionDone).click();
    await expect.element(field()).toHaveFocus();
    expect(reported).toEqual([
      '2020-02-15T10:32:45',
      '2020-02-15T11:32:00',
      '2020-02-15T23:32:00',
      '2021-02-15T23:32:00',
    ]);
  });

  // In each case the field holds no value that can be stored, so Done closes without one.
  // Otherwise it would write the date the picker still shows, and an emptied field would get
  // 2020-01-31 back.
  it.each<[string, Type<DateLike>, string, string, string | undefined, string]>([
    ['keeps a text that is no value', KnDate, '2020-01-31', '5/3/24', '2020-01-31', '5/3/24'],
    ['keeps a text that is no value', KnDate, 'soon', '{Shift}', 'soon', 'soon'],
    ['leaves an emptied field empty', KnDatetime, '2020-01-31T10:32:00', '{Delete}', undefined, ''],
  ])('%s (%o, %s, "%s")', async (_, type, stored, keys, value, shown) => {
    const { input } = await open(type, { control: holding(stored) });
    // Reaching an input with Tab marks its whole text, so the keys replace all of it and one
    // Delete empties it.
    await press('{Tab}');
    await press(keys);
    await button(CommonTK.DatePickerInputActionDone).click();
    await press('{Tab}');
    await expect.element(field()).toHaveValue(shown);
    expect(input.value).toBe(value);
  });

  // The picker supplies the missing part. A day alone keeps the held time, 10:32, and Done accepts
  // that. "9:05" lacks its half of the day, which PM turns into 21:05; Done makes no such choice,
  // so the old value stays.
  it.each([
    [KnDatetime, '05/03/2024', `${SharedTermsTK.TimeHourLabel} +`, '2024-03-05T11:32:00'],
    [KnDatetime, '5/3/2024 9:05', 'PM', '2024-03-05T21:05:00'],
    [KnTime, '9:05', 'AM', '09:05:00'],
    [KnDatetime, '05/03/2024', CommonTK.DatePickerInputActionDone, '2024-03-05T10:32:00'],
    [KnDatetime, '5/3/2024 9:05', CommonTK.DatePickerInputActionDone, '2020-01-31T10:32:00'],
  ])('completes what was typed of a %o: "%s" with "%s"', async (type, text, choice, value) => {
    const { input } = await open(type, { value: type === KnTime ? '14:30:00' : '2020-01-31T10:32:00' });
    await userEvent.fill(field(), text);
    await button(choice).click();
    await expect.poll(() => input.value).toBe(value);
  });

  it.each([
    [1366, 460],
    [600, 420],
  ])('keeps the time and its buttons in sight in a low window, %s wide', async (width, height) => {
    // Registered before the size changes, so the window is restored even if an expectation fails.
    onTestFinished(() => page.viewport(414, 896));
    await page.viewport(width, height);
    await open(KnDatetime);
    await field().click();
    await expect.element(button('AM')).toBeInViewport({ ratio: 1 });
    await expect.element(button(CommonTK.DatePickerInputActionDone)).toBeInViewport({ ratio: 1 });
  });

  it('opens with an arrow and is used with the keyboard alone', async () => {
    const { input } = await open(KnDate, { value: '2020-01-31' });
    await press('{Tab}');
    await expect.element(button('31')).toBeVisible();
    await press('{Escape}{ArrowDown}');
    await expect.element(button('31')).toBeVisible();
    // The first arrow only moves the focus from the field to day 31. Left then leads to 30, up a
    // week back to 23, and Enter picks it.
    await press('{ArrowDown}{ArrowLeft}{ArrowUp}{Enter}');
    await expect.poll(() => input.value).toBe('2020-01-23');
  });

  it('clears the answer', async () => {
    const { input, reported } = await open(KnTime, { value: '10:00:00' });
    await field().click();
    await button(SharedTermsTK.ActionClear).click();
    await expect.element(field()).toHaveValue('');
    // Clearing reports once: the picker updates with undefined and then closes without a value,
    // which `DatePickerOpener` does not pass on.
    expect([input.value, reported]).toEqual([undefined, [undefined]]);
  });

  it('closes with its field', async () => {
    const { fixture } = await open(KnTime);
    await field().click();
    // The open picker is kept in the stack of the service, so it has to be closed explicitly when
    // the field is destroyed.
    const { stack } = TestBed.inject(ModalService);
    expect(stack()).toHaveLength(1);
    fixture.destroy();
    expect(stack()).toHaveLength(0);
  });
});

describe('an empty field', () => {
  // The cases without a time zone use the device's clocks and expect the UTC reading, so the
  // browser has to run in UTC. With a step of 900 seconds 23:52:59 becomes midnight, and the date
  // moves on with it. Tokyo is nine hours ahead, at 08:52 on the next day.
  it.each([
    [KnDate, {}, '2024-06-01'],
    [KnTime, {}, '23:52:00'],
    [KnTime, { step: 900 }, '00:00:00'],
    [KnDatetime, { step: '900' }, '2024-06-02T00:00:00'],
    [KnDatetime, { timeZone: 'Asia/Tokyo' }, '2024-06-02T08:52:00'],
  ])('of a %o with %o takes the present time when it is pressed: %s', async (type, inputs, now) => {
    // Only `Date` is faked; rendering and polling need timers that go on running.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-06-01T23:52:59Z') });
    const { reported } = await open(type, inputs);
    await field().click();
    expect(reported).toEqual([now]);
  });

  it('only marks today where that would be a filter, and takes it once it is chosen', async () => {
    TestBed.overrideProvider(PROPOSES_NOW, { useValue: false });
    const { reported } = await open(KnDate);
    await field().click();
    await expect.element(page.getByRole('button', { pressed: true })).toBeVisible();
    await press('{Escape}');
    await expect.element(field()).toHaveValue('');
    expect(reported).toEqual([]);
    await press('{ArrowDown}');
    // The marked day is not yet the value, so pressing it must count as a choice. The real clock
    // runs here, hence just the number of reports is checked.
    await page.getByRole('button', { pressed: true }).click();
    expect(reported).toHaveLength(1);
  });

  it('stays empty when what is said under it is pressed', async () => {
    const control = new KnControl((one) => (one.value ? null : { message: 'Say when' }));
    const { input } = await open(KnDate, { control });
    control.markAsTouched();
    await page.getByText('Say when').click();
    expect(input.value ?? null).toBeNull();
  });

  it('stays empty when the keyboard only passes through', async () => {
    const { input, reported } = await open(KnDate);
    // Focus by keyboard opens the picker but proposes nothing, unlike a press.
    await press('{Tab}');
    await expect.element(field()).toHaveFocus();
    await press('{Escape}{Tab}');
    await expect.element(field()).not.toHaveFocus();
    expect([input.value ?? null, reported]).toEqual([null, []]);
  });
});

describe('a value from outside', () => {
  it.each<[Type<DateLike>, string, string]>([
    [KnDate, '2020-01-31T10:00:00', '2020-01-31'],
    [KnDatetime, '2020-01-31', '2020-01-31T00:00:00'],
    [KnDatetime, '2020-01-31T10:00:00.250', '2020-01-31T10:00:00'],
    [KnTime, '2020-01-31T10:00:00', '10:00:00'],
  ])('is written as a %o stores it, unseen: %s as %s', async (type, given, kept) => {
    const { input } = await open(type, { value: given });
    expect(input.value).toBe(kept);
    const { input: bound, reported } = await open(type, { control: holding(given) });
    expect([bound.value, reported]).toEqual([kept, []]);
    // The first null makes the given text count as new. `onValueChanges` then writes the
    // normalized text back to the control instead of reporting, so one report follows, not two.
    bound.control.setValue(null);
    bound.control.setValue(given);
    expect([bound.value, reported]).toEqual([kept, [undefined, kept]]);
  });

  it('that can’t be read is refused', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const { input: refusing } = await open(KnDate, { value: '2020-01-31' });
    refusing.value = 'soon';
    expect(refusing.value).toBe('2020-01-31');
    // The name comes from the type of data, not from the class, which is called `KnDate`.
    expect(warn).toHaveBeenCalledWith(
      "KnDateComponent.value.set: Skipped internal set for invalid value 'soon'!",
    );
  });

  // "soon" fails to normalize, while 0 is falsy and is not even tried.
  it.each(['soon', 0])(
    'that can’t be read stays in its control until the user answers: %s',
    async (stored) => {
      vi.spyOn(console, 'warn').mockReturnValue();
      const { input, reported } = await open(KnDate, { control: holding(stored) });
      await field().click();
      await press('{Tab}');
      await expect.element(field()).toHaveValue(`${stored}`);
      // Announces the same value again. Were it normalized like a new one, "soon" would become
      // undefined and be lost from the control.
      input.control.updateValueAndValidity();
      expect([input.value, reported]).toEqual([stored, []]);
    },
  );

  it('takes the place of what was typed for another control', async () => {
    const { bind } = await open(KnDate, { control: holding('2020-01-31') });
    // Leaves an unfinished text behind, which must not be written into the next control when the
    // field is left.
    await userEvent.fill(field(), '01/0');
    const next = holding('2021-01-31');
    bind({ control: next });
    await expect.element(field()).toHaveValue('31/01/2021');
    await press('{Tab}');
    expect(next.value).toBe('2021-01-31');
  });
});

it('opens nothing while it is disabled', async () => {
  const { input } = await open(KnDate, { disabled: true });
  await expect.element(field()).toBeDisabled();
  // Without force the click would wait for the field to become enabled and fail.
  await field().click({ force: true });
  expect([input.value, document.querySelector('kn-date-picker-modal')]).toEqual([null, null]);
});

describe('on a phone', () => {
  beforeEach(() => {
    TestBed.overrideProvider(DeviceService, { useValue: { useNativeInput: () => true } });
  });

  it.each([
    [KnDate, '2020-02-29', '2020-02-29', '29/02/2020'],
    [KnTime, '14:30', '14:30:00', '2:30 PM'],
    [KnDatetime, '2020-02-29T14:30', '2020-02-29T14:30:00', '29/02/2020 2:30 PM'],
  ])('a %o is entered with the device’s own picker', async (type, entered, value, shown) => {
    const { fixture, input } = await open(type);
    await userEvent.fill(field(), entered);
    expect(input.value).toBe(value);
    // Two inputs are at work: the device's own takes the entry, and a text input shows it in the
    // usual format.
    await expect.poll(() => fixture.nativeElement.querySelector('[type=text]').value).toBe(shown);
    await userEvent.fill(field(), '');
    expect(input.value).toBeUndefined();
  });

  it('keeps the seconds of a saved time that is only looked at', async () => {
    const { input } = await open(KnTime, { value: '14:30:45' });
    const native = (await field().findElement()) as HTMLInputElement;
    await expect.element(field()).toHaveValue('14:30');
    native.focus();
    // The native input shows no seconds, so an event with the unchanged "14:30" must not be stored
    // as 14:30:00.
    native.dispatchEvent(new Event('input', { bubbles: true }));
    native.blur();
    expect(input.value).toBe('14:30:45');
  });
});
