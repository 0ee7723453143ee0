import { DATE_TIME_DATA_FORMAT, formatWallClock, isCostModelFormat, isString, isZonedDateTime } from '@sdk';
import { parseISO } from 'date-fns';
import { instantToWallClock } from '../dates/zones';

/** What a limit is compared with: of money the amount, of a time elsewhere what the clocks show there. */
export function measure(value: unknown, limit: number | string): number | string {
  if (isCostModelFormat(value)) return value.amount / 100;
  const text = isZonedDateTime(value)
    ? formatWallClock(instantToWallClock(parseISO(value.value), value.tz), DATE_TIME_DATA_FORMAT)
    : value;
  if (!isString(text) || !isString(limit)) return text as number;
  // A day that is the last has all its hours, and the first has them where only the limit names one.
  return limit.startsWith(text) ? limit : text.slice(0, limit.length);
}
