import { UTCDate, utc } from '@date-fns/utc';
import { format, isValid, parse, parseISO, transpose } from 'date-fns';

// Stored dates and times name no zone. They are held in UTC, which never changes its clocks, so
// that an hour which the device's zone skips in spring still exists. Fields that a pattern lacks
// come from a fixed day of a leap year.
const reference = new UTCDate(2000, 0, 1);

/** The wall-clock time that the pattern reads from the text, an invalid date when it reads none. */
export function parseWallClock(text: string, pattern: string): Date {
  return parse(text, pattern, reference, { in: utc });
}

/** As an ISO text names it; an instant is taken as the device's clock shows it. */
export function parseISOWallClock(text: string): Date {
  const namesInstant = /[T ].*[Z+-]/.test(text);
  return namesInstant ? transpose(parseISO(text), UTCDate) : parseISO(text, { in: utc });
}

export function formatWallClock(date: Date, pattern: string): string {
  return format(date, pattern);
}

/** Whether the pattern reads the text as a real date and would write it in exactly the same way. */
export function isValidDateFormat(text: string | null | undefined, pattern: string): boolean {
  if (!text) return false;
  try {
    const date = parseWallClock(text, pattern);
    if (!isValid(date)) return false;
    // Writing gives the writer's own offset, so a text with another one cannot be compared.
    const carriesOffset = /[+-]\d{2}:\d{2,}$/.test(text) && pattern.endsWith('xxx');
    return carriesOffset || formatWallClock(date, pattern) === text;
  } catch {
    return false;
  }
}
