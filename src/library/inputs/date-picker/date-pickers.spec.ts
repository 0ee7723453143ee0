/*
 * Tries the time, month and day pickers one by one, without the modal that joins them. Each test
 * sets the inputs of a component, presses its buttons or chooses from its lists, and reads the
 * result from the component's own signals. Names of buttons and lists are keys of the dictionary,
 * since no translations are loaded.
 */
import { TestBed } from '@angular/core/testing';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { provideTranslateService } from '@ngx-translate/core';
import { DATE_TIME_DATA_FORMAT, TIME_DATA_FORMAT, formatWallClock, parseISOWallClock } from '@sdk';
import { page } from 'vitest/browser';
import { DayPicker } from './day-picker/day-picker';
import { MonthPicker } from './month-picker/month-picker';
import { TimePicker } from './time-picker/time-picker';

const { TimeHourLabel: hour, TimeMinuteLabel: minute } = SharedTermsTK;
const button = (name: string) => page.getByRole('button', { name, exact: true });
const list = (name: string) => page.getByRole('combobox', { name, exact: true });

beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

describe('the time picker', () => {
  // Returns a function instead of a text, so that the date is read after the test has acted.
  async function open(time: string, step?: number, amPm = true) {
    const fixture = TestBed.createComponent(TimePicker);
    const inputs = { date: parseISOWallClock(`2024-03-31T${time}`), step, amPm };
    Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
    await fixture.whenStable();
    return () => formatWallClock(fixture.componentInstance.date(), DATE_TIME_DATA_FORMAT);
  }

  // A step leads to the next time on the grid, not a fixed distance on: with 300 seconds 10:32:45
  // goes to 10:35 or 10:30. Past midnight the time wraps while the day stays, so 23:55 becomes
  // 00:00 of the same date.
  it.each([
    ['10:32:45', 300, `${minute} +`, '10:35:00'],
    ['10:32:45', 300, `${minute} −`, '10:30:00'],
    ['23:55:00', 300, `${minute} +`, '00:00:00'],
    ['00:00:00', 300, `${minute} −`, '23:55:00'],
    ['10:32:00', 90, `${minute} +`, '10:33:00'],
    ['10:01:00', 3600, `${minute} +`, '11:00:00'],
    ['23:32:00', undefined, `${hour} +`, '00:32:00'],
    ['00:32:00', undefined, 'PM', '12:32:00'],
    ['12:32:00', undefined, 'AM', '00:32:00'],
  ])(
    'goes from %s, in steps of %s seconds, with "%s" to %s of the same day',
    async (time, step, name, next) => {
      const date = await open(time, step);
      await button(name).click();
      expect(date()).toBe(`2024-03-31T${next}`);
    },
  );

  // Twelve comes first in each half of the day: in the afternoon it means 12:00, in the morning
  // 00:00. Without AM and PM the hour is taken as it is, so 3 is 03:00 even when it was 13:00.
  it.each([
    ['13:00:00', true, hour, '12', '12:00:00'],
    ['01:00:00', true, hour, '12', '00:00:00'],
    ['13:00:00', true, hour, '3', '15:00:00'],
    ['13:00:00', false, hour, '3', '03:00:00'],
    ['13:00:00', false, minute, '45', '13:45:00'],
  ])('goes from %s, with AM and PM: %s, to the %s %s: %s', async (time, amPm, name, choice, next) => {
    const date = await open(time, 900, amPm);
    await list(name).selectOptions(choice);
    expect(date()).toBe(`2024-03-31T${next}`);
    await expect.poll(() => button('PM').elements().length).toBe(amPm ? 1 : 0);
  });
});

// Minute 32 is not on a grid of five, so the list must show nothing as chosen; if it showed 30,
// choosing 30 would change nothing.
it('a time between two steps lets each of them be chosen', async () => {
  const fixture = TestBed.createComponent(TimePicker);
  fixture.componentRef.setInput('date', parseISOWallClock('2024-03-31T10:32:00'));
  fixture.componentRef.setInput('step', 300);
  // A browser reports no choice of what it shows as chosen.
  await expect.poll(() => (list(minute).element() as HTMLSelectElement).selectedIndex).toBe(-1);
});

it('the month picker goes on into the next year and back', async () => {
  const fixture = TestBed.createComponent(MonthPicker);
  // Months count from zero: 11 is December, and the next one is month 0 of 2025.
  fixture.componentRef.setInput('month', 11);
  fixture.componentRef.setInput('year', 2024);
  const shown = () => [fixture.componentInstance.year(), fixture.componentInstance.month()];
  await button('month +').click();
  expect(shown()).toEqual([2025, 0]);
  await button('month −').click();
  expect(shown()).toEqual([2024, 11]);
  await list('year').selectOptions('1990');
  await list('month').selectOptions(SharedTermsTK.DateMayLabel);
  expect(shown()).toEqual([1990, 4]);
});

// Columns run from Monday to Sunday: 1 February 2021 was a Monday, 1 February 2020 a Saturday, 1
// August 2021 a Sunday.
it.each([
  [2021, 1, 28, '1'],
  [2020, 1, 29, '6'],
  [2021, 7, 31, '7'],
])('the calendar of %s, month %s has %s days and begins in column %s', async (year, month, count, column) => {
  const fixture = TestBed.createComponent(DayPicker);
  // The 31st is chosen on purpose. February has no such day, so changing the month before the day
  // would spill over into March.
  const inputs = { year, month, date: parseISOWallClock('2024-01-31T10:32:45') };
  Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
  await fixture.whenStable();
  const days = page.getByRole('button').elements() as HTMLElement[];
  expect([days.length, days[0].style.gridColumnStart]).toEqual([count, column]);
  // Index 14 is the 15th. Picking it changes the day and keeps the time, seconds included.
  days[14].click();
  const picked = fixture.componentInstance.date();
  expect([picked.getMonth(), picked.getDate(), formatWallClock(picked, TIME_DATA_FORMAT)]).toEqual([
    month,
    15,
    '10:32:45',
  ]);
});
