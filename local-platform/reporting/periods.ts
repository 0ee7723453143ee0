import type { ReportParams } from './report.ts';

const dayLength = 86_400_000;

const toText = (day: Date) => day.toISOString().slice(0, 10);

/** The first day of the day, week or month in which a day lies. */
function startOf(date: string, interval: string | null): string {
  const day = new Date(`${date}T00:00:00Z`);
  if (interval === 'monthly') return `${date.slice(0, 7)}-01`;
  if (interval === 'weekly') return toText(new Date(day.getTime() - ((day.getUTCDay() + 6) % 7) * dayLength));
  return date;
}

export interface Period {
  name: string;
  holds(date: unknown): boolean;
}

/** The days, weeks or months between the two dates that are asked for. */
export function periodsOf(params: ReportParams): Period[] {
  const interval = params.get('interval');
  const end = params.get('end') ?? params.get('today')!;
  const start = params.get('start') ?? toText(new Date(Date.parse(end) - 27 * dayLength));
  const names = new Set<string>();
  for (let day = Date.parse(start); day <= Date.parse(end); day += dayLength)
    names.add(startOf(toText(new Date(day)), interval));
  return [...names].map((name) => ({
    name,
    holds: (date) => startOf(String(date).slice(0, 10), interval) === name && isBetween(date, start, end),
  }));
}

export const isBetween = (date: unknown, start: string | null, end: string | null): boolean => {
  const day = String(date).slice(0, 10);
  return (!start || day >= start) && (!end || day <= end);
};
