/*
 * Turns stored date and time strings into display text. The plain date, time and date-time
 * functions choose a display pattern and share rewrite, which parses the text as a wall clock and
 * formats it again without any change of zone. A zoned value is instead an instant that is first
 * moved to its own zone, and a distance is told relative to now.
 */
import {
  DATE_DATA_FORMAT,
  DATE_TIME_DATA_FORMAT,
  DataType,
  TIME_DATA_FORMAT,
  ZonedDateTime,
  formatWallClock,
  parseISOWallClock,
  parseWallClock,
  safeParseISO,
} from '@sdk';
import { formatDistanceToNow, isPast, isValid } from 'date-fns';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import {
  LONG_DATE_DISPLAY_FORMAT,
  LONG_DATE_TIME_DISPLAY_FORMAT,
  TIME_DISPLAY_FORMAT,
} from '@library/foundation/dates/date-patterns';
import { instantToWallClock } from '@library/foundation/dates/zones';

// What can't be read as a date or time is shown as it stands.

export function dateText(text: string, format?: string): string {
  const display = DateFunctions.displayFormatByType(DataType.Date, format, LONG_DATE_DISPLAY_FORMAT);
  return rewrite(text, DATE_DATA_FORMAT, display!);
}

export function timeText(text: string, format?: string): string {
  const display = DateFunctions.displayFormatByType(DataType.Time, format, TIME_DISPLAY_FORMAT);
  return rewrite(text, TIME_DATA_FORMAT, display!);
}

/** A pattern that needs more than other letter cases gives way to the long default. */
export function dateTimeText(text: string, format?: string): string {
  // The comparison ignores case, so a pattern that displayFormatByType merely recased is kept.
  // Without a format the comparison is with undefined and fails, which also leads to the long
  // default.
  const display = dateTimeFormat(format);
  const isKept = display.toLowerCase() === format?.toLowerCase();
  return rewrite(text, DATE_TIME_DATA_FORMAT, isKept ? display : LONG_DATE_TIME_DISPLAY_FORMAT);
}

/**
 * A date in the future gives undefined, just like one that can't be read.
 */
export function distanceText(text: string): string | undefined {
  const date = safeParseISO(text);
  return date && isPast(date) ? formatDistanceToNow(date, { addSuffix: true }) : undefined;
}

export function zonedDateTimeText({ value, tz }: ZonedDateTime, format?: string): string {
  const instant = safeParseISO(value);
  const wallClock = instant && instantToWallClock(instant, tz);
  // A zone that nobody knows gives no time.
  if (!wallClock || !isValid(wallClock)) return value;
  return `${formatWallClock(wallClock, dateTimeFormat(format))} ${tz}`;
}

const dateTimeFormat = (format?: string) =>
  DateFunctions.displayFormatByType(DataType.DateTime, format, LONG_DATE_TIME_DISPLAY_FORMAT)!;

function rewrite(text: string, pattern: string, display: string): string {
  // The stored pattern is tried before ISO, and the first valid result counts; when both fail, the
  // text comes back unchanged.
  const date = [parseWallClock(text, pattern), parseISOWallClock(text)].find(isValid);
  return date ? formatWallClock(date, display) : text;
}
