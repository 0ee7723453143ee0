/*
 * Builds the ranges of time on offer, as texts reckoned from the day that is passed in. Days get
 * spans that end today, followed by this month and the last; other intervals get whole months
 * only.
 */
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { addDays, addMonths, endOfMonth, startOfMonth } from 'date-fns';
import { toDateText } from '../to-date-text';

export enum ReportInterval {
  Daily = 'daily',
  Weekly = 'weekly',
  Monthly = 'monthly',
}

export interface DatePreset {
  /** A key of the dictionaries. */
  label: string;
  /**
   * Both ends belong to the range: for today alone they are the same day.
   */
  start: string;
  end: string;
}

const days: [string, number][] = [
  [VeldraTK.ReportDateRangeToday, 1],
  [VeldraTK.ReportDateRange7Days, 7],
  [VeldraTK.ReportDateRange14Days, 14],
  [VeldraTK.ReportDateRange21Days, 21],
  [VeldraTK.ReportDateRange28Days, 28],
];
const months: [string, number][] = [
  [VeldraTK.ReportDateRange3Months, 3],
  [VeldraTK.ReportDateRange6Months, 6],
  [VeldraTK.ReportDateRange9Months, 9],
  [VeldraTK.ReportDateRange12Months, 12],
];

/** Until today, or until the end of a month. */
export function createDatePresets(interval: ReportInterval, today: Date): DatePreset[] {
  const preset = (label: string, start: Date, end: Date) => ({
    label,
    start: toDateText(start),
    end: toDateText(end),
  });
  // Counted in months from that of today: -1 and -1 on 31 March give 1 to 28 February, as
  // addMonths stops at the last day of a shorter month.
  const ofMonths = (label: string, first: number, last: number) =>
    preset(label, startOfMonth(addMonths(today, first)), endOfMonth(addMonths(today, last)));
  const near = [
    ofMonths(VeldraTK.ReportDateRangeThisMonth, 0, 0),
    ofMonths(VeldraTK.ReportDateRangeLastMonth, -1, -1),
  ];
  // Today is the first of the days, so 7 goes back by 6, from 31 to 25 March.
  return interval === ReportInterval.Daily
    ? [...days.map(([label, count]) => preset(label, addDays(today, 1 - count), today)), ...near]
    : [...near, ...months.map(([label, count]) => ofMonths(label, 1 - count, 0))];
}
