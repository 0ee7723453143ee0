import { isDictionary, isNotNull, isStringNotEmpty } from '@sdk';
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
  return { ...(withoutNulls(answer) as unknown as ReportConfig), customFilters };
}

/** What is drawn can rely on its lists. */
export function readData({ labels, datasets }: Answer): ReportData {
  const series = recordsOf(datasets).map((dataset) => ({ ...dataset, data: listOf(dataset['data']) }));
  return { labels: listOf(labels) as ReportData['labels'], datasets: series as ReportDataset[] };
}
