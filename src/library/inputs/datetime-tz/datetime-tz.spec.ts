/*
 * Tests the zoned time field through the page: a test opens it with `openInput`, types or presses
 * keys, and compares the shown texts with the value of the control. The first group runs with the
 * device in different time zones, where a stored instant must show the same clock time. The next
 * one checks how time and zone wait for each other, when errors come and go, and what becomes of
 * stored data that can't be read. The last one searches for zones by name.
 */
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { describeInTimeZones } from '@library/foundation/testing/time-zones';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { openInput } from '../testing/open-input';
import { DatetimeTz } from './datetime-tz';

const time = () => page.getByLabelText('When', { exact: true });
const zone = () => page.getByPlaceholder(CommonTK.TimeZoneInputPlaceholder);
const option = (name: string) => page.getByRole('option', { name, exact: true });
const press = (keys: string) => userEvent.keyboard(keys);
const open = (inputs: Record<string, unknown> = {}) => openInput(DatetimeTz, { label: 'When', ...inputs });

/**
 * Set as translations below; the accented and the Cyrillic name serve the search in the last
 * group.
 */
const names = {
  africaAbidjan: 'Africa / Abidjan',
  americaNew_York: 'America / New York',
  americaSao_Paulo: 'América / São Paulo',
  australiaSydney: 'Australia / Sydney',
  europeLondon: 'Europe / London',
  europeMoscow: 'Европа / Москва',
  europeRome: 'Europe / Rome',
};

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideTranslateService({ lang: 'en' })] });
  TestBed.inject(TranslateService).setTranslation('en', names);
});

// Runs after a failed test too, so a faked clock never reaches the next one.
afterEach(() => vi.useRealTimers());

describeInTimeZones('a zoned time on a device', (timeZone) => {
  // The zone, the stored instant and its clock time. Sydney is 11 hours ahead of UTC in March, so
  // 14:30 becomes 1:30 AM of the next day; 13:30 at +11:00 is 2:30 in London.
  it.each([
    ['Australia/Sydney', '2024-03-30T14:30:00.000+00:00', '31/03/2024 1:30 AM'],
    ['Europe/Rome', '2024-10-05T16:30:45.123+00:00', '05/10/2024 6:30 PM'],
    ['Europe/London', '2024-01-10T13:30:00+11:00', '10/01/2024 2:30 AM'],
  ])('is shown as the clocks of %s show it, and kept: %s', async (tz, value, shown) => {
    const saved = { tz, value };
    const { input, reported } = await open({ control: new KnControl(null, null, null, saved) });
    await expect.element(time()).toHaveValue(shown);
    await time().click();
    await press('{Escape}{Tab}{Tab}{Tab}');
    // A visit without a change writes nothing. A value built anew from the shown text would lose
    // the 45.123 seconds and the offset of +11:00.
    expect([input.value, input.control.dirty, reported]).toEqual([saved, false, []]);
  });

  it('begins with the device’s zone and is entered as its clock time', async () => {
    const { input, reported } = await open();
    // The zone of the device is only offered; nothing is reported before a time is entered.
    expect(reported).toEqual([]);
    await userEvent.fill(time(), '10/01/2024 1:30 PM');
    // 1:30 PM on the clock of each device: in January Rome is 1 hour ahead of UTC and Sydney 11.
    const values = {
      UTC: '2024-01-10T13:30:00.000+00:00',
      'Europe/Rome': '2024-01-10T12:30:00.000+00:00',
      'Australia/Sydney': '2024-01-10T02:30:00.000+00:00',
    };
    expect(input.value).toEqual({ tz: timeZone, value: values[timeZone as keyof typeof values] });
  });
});

describe('a zoned time', () => {
  // 1:30 PM in Sydney.
  const sydney = { tz: 'Australia/Sydney', value: '2024-01-10T02:30:00.000+00:00' };

  it('keeps its clock time when another zone is chosen', async () => {
    const { input } = await open({ value: sydney });
    await userEvent.fill(zone(), 'london');
    await option('Europe / London').click();
    await expect.element(time()).toHaveValue('10/01/2024 1:30 PM');
    // The clock time stays and the instant moves: 13:30 in London is 13:30 UTC in January, 11
    // hours after the instant before.
    expect(input.value).toEqual({ tz: 'Europe/London', value: '2024-01-10T13:30:00.000+00:00' });
  });

  it('needs both parts, and waits for the other', async () => {
    const { input, reported } = await open({ value: sydney });
    await userEvent.clear(zone());
    // A time alone is no value, so undefined is reported while the time stays in its field.
    await expect.poll(() => reported).toEqual([undefined]);
    await press('{Tab}');
    await expect.element(time()).toHaveValue('10/01/2024 1:30 PM');
    await userEvent.fill(zone(), 'rome');
    await option('Europe / Rome').click();
    expect(input.value).toEqual({ tz: 'Europe/Rome', value: '2024-01-10T12:30:00.000+00:00' });
  });

  it('is wrong as long as its time can’t be read, or has no zone', async () => {
    const { fixture, input } = await open({ value: sydney });
    // Differs from the text that is accepted below only in the year of two digits. The control
    // keeps its last value, but is invalid.
    await userEvent.fill(time(), '5/3/24 9:00 pm');
    expect([input.value, input.control.valid]).toEqual([sydney, false]);
    await press('{Escape}{Tab}');
    // Exactly one, so the inner time field and the whole field may not both show it.
    expect(page.getByText(CommonTK.DatetimeInvalidErrorMessage).elements()).toHaveLength(1);
    await userEvent.fill(time(), '5/3/2024 9:00 pm');
    expect(input.control.valid).toBe(true);
    await userEvent.clear(zone());
    await press('{Tab}');
    await expect.element(page.getByText(SharedTermsTK.ValidatorValueRequired)).toBeVisible();
    expect(input.control.valid).toBe(false);
    await userEvent.clear(time());
    // With neither time nor zone there is nothing to complete.
    expect(input.control.valid).toBe(true);
    await userEvent.fill(time(), '5/3/2024 9:00 pm');
    expect(input.control.valid).toBe(false);
    fixture.destroy();
    expect(input.control.valid).toBe(true);
  });

  it('takes a time from code in place of a stored text that is none', async () => {
    const { input } = await open({ value: { tz: 'Europe/Rome', value: 'tomorrow' } });
    await userEvent.fill(zone(), 'London');
    await option('Europe / London').click();
    // Both parts are filled now, but “tomorrow” gives no instant, so they still make no value.
    expect(input.control.valid).toBe(false);
    input.control.setValue(sydney);
    await expect.element(time()).toHaveValue('10/01/2024 1:30 PM');
    expect(input.control.valid).toBe(true);
  });

  it('shows the time that the clocks skip to once the field is left', async () => {
    await open({ value: { ...sydney, tz: 'Europe/Rome' } });
    // On this night the clocks in Rome go from 2:00 to 3:00, so 2:30 doesn't exist. The typed text
    // stands while the field has the focus, and becomes 3:30 after that.
    await userEvent.fill(time(), '31/03/2024 2:30 AM');
    await expect.element(time()).toHaveValue('31/03/2024 2:30 AM');
    await press('{Escape}{Tab}');
    await expect.element(time()).toHaveValue('31/03/2024 3:30 AM');
  });

  it('takes the present time of the chosen zone', async () => {
    // Only `Date` is faked, so the timers that the page waits for still run. The 59 seconds show
    // that the present minute is taken without its seconds.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-01-10T02:30:59Z') });
    const { input } = await open({ value: sydney });
    await userEvent.clear(time());
    await press('{Escape}{Tab}');
    await time().click();
    await expect.element(time()).toHaveValue('10/01/2024 1:30 PM');
    expect(input.value).toEqual(sydney);
  });

  it('follows what code writes, and starts anew without a value', async () => {
    const { input } = await open({ value: sydney });
    input.control.setValue({ ...sydney, tz: 'Europe/London' });
    await expect.element(time()).toHaveValue('10/01/2024 2:30 AM');
    await expect.element(zone()).toHaveValue('Europe / London');
    input.control.setValue(null);
    await expect.element(time()).toHaveValue('');
    // London doesn't stay: null clears the time and brings back the zone of the device.
    await expect.element(zone()).toHaveValue(Intl.DateTimeFormat().resolvedOptions().timeZone);
  });

  // What is stored, how it is shown, and the instant once Rome is chosen. An unknown zone leaves
  // the instant certain; a time without a zone is read as a clock time, so 2:30 in Rome gives 1:30
  // UTC; “at noon” gives none.
  it.each([
    [{ ...sydney, tz: 'Mars/Olympus_Mons' }, `${sydney.value} Mars/Olympus_Mons`, sydney.value],
    ['2024-01-10T02:30:00', '10/01/2024 2:30 AM', '2024-01-10T01:30:00.000+00:00'],
    ['at noon', 'at noon', undefined],
  ])('stored as %o is shown, and stays until it is answered', async (stored, shown, value) => {
    // Enabling offers the device's zone only where nothing is stored, so here the zone must stay
    // empty.
    const { input, bind } = await open({ value: stored, disabled: true });
    bind({ disabled: false });
    await expect.element(time()).toBeEnabled();
    await expect.element(time()).toHaveValue(shown);
    await expect.element(zone()).toHaveValue('');
    await time().click();
    await press('{Escape}{Tab}{Tab}{Tab}');
    expect([input.value, input.control.valid, input.control.dirty]).toEqual([stored, true, false]);
    await userEvent.fill(zone(), 'rome');
    await option('Europe / Rome').click();
    // For “at noon” this expects undefined, since a zone can't turn it into an instant.
    expect(input.value).toEqual(value && { tz: 'Europe/Rome', value });
    expect(input.control.valid).toBe(!!value);
  });

  it('can’t be changed while it is disabled, and offers the device’s zone when enabled', async () => {
    const { bind, reported } = await open({ disabled: true });
    await expect.element(time()).toBeDisabled();
    await expect.element(zone()).toBeDisabled();
    // A disabled field shows only what is stored; the offered zone waits until it is enabled.
    await expect.element(zone()).toHaveValue('');
    bind({ disabled: false });
    await expect.element(zone()).not.toHaveValue('');
    expect(reported).toEqual([]);
  });
});

describe('a time zone', () => {
  it.each([
    ['newyork', 'America / New York'],
    ['new_york', 'America / New York'],
    ['sao paulo', 'América / São Paulo'],
    ['москва', 'Европа / Москва'],
  ])('is found by the letters of its name: %s', async (text, name) => {
    await open();
    await userEvent.fill(zone(), text);
    await expect.element(option(name)).toBeVisible();
    // The text must leave out the other zones, not just find the right one.
    expect(page.getByRole('option').elements()).toHaveLength(1);
  });
});
