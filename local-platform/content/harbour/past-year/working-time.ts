import type { Random } from './random.ts';

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

/** A moment between seven and five on a working day of the year before `now`, or on the present day. */
export function workingTime(random: Random, now: Date): Date {
  const time = new Date(+now - random.below(365) * day);
  time.setHours(7 + random.below(10), random.below(60), random.below(60), 0);
  while (time > now || [0, 6].includes(time.getDay())) time.setTime(+time - day);
  return time;
}

export const later = (time: Date, hours: number) => new Date(+time + hours * hour);

/** As clocks show it, without a zone. */
export function toWallClock(time: Date): string {
  return new Date(+time - time.getTimezoneOffset() * minute).toISOString().slice(0, 19);
}
