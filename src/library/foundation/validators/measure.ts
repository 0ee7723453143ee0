import { DATE_TIME_DATA_FORMAT, formatWallClock, isCostModelFormat, isString, isZonedDateTime } from '@sdk';
import { parseISO } from 'date-fns';
import { DateFunctions } from '../dates/date-functions';
import { instantToWallClock } from '../dates/zones';

/** What a limit is compared with: of money the amount, of a time elsewhere what the clocks show there. */
export function measure(value: unknown, limit: number | string): number | string {
  if (isCostModelFormat(value)) return value.amount / 100;
  const text = isZonedDateTime(value)
    ? formatWallClock(instantToWallClock(parseISO(value.value), value.tz), DATE_TIME_DATA_FORMAT)
    : value;
  if (!isString(text)) return text as number;
  // "2024" is a year to a date, and a number to all else.
  if (!Number.isNaN(Number(limit)) && !DateFunctions.getFormat(text)) return Number(text);
  const named = `${limit}`;
  // A day that is the last has all its hours, and the first has them where only the limit names one.
  return named.startsWith(text) ? named : text.slice(0, named.length);
}
