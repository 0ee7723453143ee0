/*
 * Converts durations to plain seconds and back, with the average year and month of date-fns, so a
 * month is a twelfth of a year and no whole number of days.
 */
import type { Duration } from 'date-fns';
import {
  secondsInDay,
  secondsInHour,
  secondsInMinute,
  secondsInMonth,
  secondsInWeek,
  secondsInYear,
} from 'date-fns/constants';

export function durationToSeconds(duration?: Duration | null): number | undefined {
  if (!duration) return undefined;
  const { years = 0, months = 0, weeks = 0, days = 0, hours = 0, minutes = 0, seconds = 0 } = duration;
  return (
    years * secondsInYear +
    months * secondsInMonth +
    weeks * secondsInWeek +
    days * secondsInDay +
    hours * secondsInHour +
    minutes * secondsInMinute +
    seconds
  );
}

/** In the largest units that fit, weeks apart. */
export function secondsToDuration(seconds?: number | null): Required<Duration> | undefined {
  // Zero passes and gives a duration of zeros.
  if (seconds == null || seconds < 0) return undefined;
  let rest = seconds;
  // Each call lowers the rest, so units must be taken from the largest down: 90061 seconds give 1
  // day, 1 hour, 1 minute and 1 second.
  const take = (unit: number) => {
    const count = Math.floor(rest / unit);
    rest -= count * unit;
    return count;
  };
  return {
    years: take(secondsInYear),
    months: take(secondsInMonth),
    weeks: 0,
    days: take(secondsInDay),
    hours: take(secondsInHour),
    minutes: take(secondsInMinute),
    seconds: rest,
  };
}
