import { tz, tzOffset } from '@date-fns/tz';
import { UTCDate } from '@date-fns/utc';
import { startOfMinute, transpose } from 'date-fns';

const minute = 60_000;
const day = 24 * 60 * minute;

// Wall-clock times are held as UTC dates, whose clock never changes: an hour that some zone skips
// in spring still exists there. An instant becomes one, and one an instant, only by naming a zone.

/** What the clocks of a zone, by default the device's, show at an instant. */
export function instantToWallClock(instant: Date, timeZone?: string): UTCDate {
  return transpose(timeZone ? tz(timeZone)(+instant) : new Date(+instant), UTCDate);
}

/** The instant at which the clocks of a zone, by default the device's, show a time. */
export function wallClockToInstant(wallClock: Date, timeZone?: string): Date {
  return timeZone ? findInstant(+wallClock, timeZone) : new Date(+transpose(wallClock, Date));
}

/**
 * The same on every device: the first of two where clocks go back, and where they skip the time, as much later. A date
 * of the zone would answer otherwise where the device's own clocks change in the same hour.
 */
function findInstant(shown: number, timeZone: string): Date {
  const shiftAt = (instant: number) => tzOffset(timeZone, new Date(instant)) * minute;
  const [before, after] = [shown - day, shown + day].map(shiftAt);
  const isAfter = shiftAt(shown - before) !== before && shiftAt(shown - after) === after;
  return new Date(shown - (isAfter ? after : before));
}

/** The present minute on the clocks of a zone, or the next that a step of so many minutes allows. */
export function currentMinute(step = 1, timeZone?: string): UTCDate {
  const now = startOfMinute(instantToWallClock(new Date(), timeZone));
  const size = step * minute;
  return new UTCDate(Math.ceil(+now / size) * size);
}
