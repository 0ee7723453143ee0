/*
 * Turns the untyped answers of the reporting service into the models that reports are drawn from.
 * Nulls are dropped from each record, and what is not a list becomes an empty one. Labels that are
 * dates are then named for people, by the interval that was asked for.
 */
import {
  DATE_DATA_FORMAT,
  formatWallClock,
  isDate,
  isDictionary,
  isNotNull,
  isStringNotEmpty,
  parseWallClock,
} from '@sdk';
import { ReportInterval } from './report-page/date-presets';
import type { ReportConfig, ReportCustomFilter, ReportData, ReportDataset } from './report-models';

type Answer = Record<string, unknown>;

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
const recordsOf = (value: unknown) => listOf(value).filter(isDictionary).map(withoutNulls);

/** Other services write null for what they leave out. */
const withoutNulls = (record: Answer): Answer =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => isNotNull(value)));

export const isConfig = (answer: unknown): boolean =>
  isDictionary(answer) && isStringNotEmpty(answer['chartType']);

export function readConfig(answer: Answer): ReportConfig {
  const customFilters = recordsOf(answer['customFilters']) as unknown as ReportCustomFilter[];
  // Stands after the spread to replace the raw list, so a report without filters gets an empty
  // one.
  return { ...(withoutNulls(answer) as unknown as ReportConfig), customFilters };
}

/** What is drawn can rely on its lists. */
export function readData({ labels, datasets }: Answer, interval?: unknown): ReportData {
  // Only the members of a dataset lose their nulls. Those within its data stay, or later values
  // would move to other labels.
  const series = recordsOf(datasets).map((dataset) => ({ ...dataset, data: listOf(dataset['data']) }));
  const names = listOf(labels) as ReportData['labels'];
  return {
    labels: nameTimes(names, interval),
    ...(names.some(isDate) && { isOverTime: true }),
    datasets: series as ReportDataset[],
  };
}

/** The service tells a time by its first day. */
function nameTimes(labels: ReportData['labels'], interval: unknown): ReportData['labels'] {
  const years = new Set(labels.filter(isDate).map((day) => day.slice(0, 4)));
  // Labels of 2026 and 2027 together show the year; those of 2027 alone don't.
  const format = interval === ReportInterval.Monthly ? 'MMM yyyy' : years.size > 1 ? 'd MMM yyyy' : 'd MMM';
  return labels.map((label) =>
    isDate(label) ? formatWallClock(parseWallClock(label, DATE_DATA_FORMAT), format) : label,
  );
}
