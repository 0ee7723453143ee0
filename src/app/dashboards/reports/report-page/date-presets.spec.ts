/*
 * Pins the ranges that are offered on the last day of a March, for days and for weeks.
 */
import { ReportInterval, createDatePresets } from './date-presets';

/**
 * Months count from 0, so this is 31 March, a day that February lacks.
 */
const today = new Date(2027, 2, 31, 12);
const rangesOf = (interval: ReportInterval) =>
  createDatePresets(interval, today).map(({ start, end }) => `${start} ${end}`);

it('counts today among the days, and whole months', () => {
  expect(rangesOf(ReportInterval.Daily)).toEqual([
    '2027-03-31 2027-03-31',
    '2027-03-25 2027-03-31',
    '2027-03-18 2027-03-31',
    '2027-03-11 2027-03-31',
    '2027-03-04 2027-03-31',
    '2027-03-01 2027-03-31',
    '2027-02-01 2027-02-28',
  ]);
  // Three months begin in January, as March is one of them.
  expect(rangesOf(ReportInterval.Weekly)).toEqual([
    '2027-03-01 2027-03-31',
    '2027-02-01 2027-02-28',
    '2027-01-01 2027-03-31',
    '2026-10-01 2027-03-31',
    '2026-07-01 2027-03-31',
    '2026-04-01 2027-03-31',
  ]);
});
