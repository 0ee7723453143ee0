import { tz } from '@date-fns/tz';
import { UTCDate } from '@date-fns/utc';
import { startOfMinute, transpose } from 'date-fns';

// Wall-clock times are held as UTC dates, whose clock never changes: an hour that some zone skips
// in spring still exists there. An instant becomes one, and one an instant, only by naming a zone.

/** What the clocks of a zone, by default the device's, show at an instant. */
export function instantToWallClock(instant: Date, timeZone?: string): UTCDate {
  return transpose(timeZone ? tz(timeZone)(+instant) : new Date(+instant), UTCDate);
}

/** The instant at which the clocks of a zone, by default the device's, show a time. */
export function wallClockToInstant(wallClock: Date, timeZone?: string): Date {
  const local = timeZone ? transpose(wallClock, tz(timeZone)) : transpose(wallClock, Date);
  return new Date(+local);
}

/** The present minute on the clocks of a zone, or the next that a step of so many minutes allows. */
export function currentMinute(step = 1, timeZone?: string): UTCDate {
  const now = startOfMinute(instantToWallClock(new Date(), timeZone));
  const size = step * 60_000;
  return new UTCDate(Math.ceil(+now / size) * size);
}
