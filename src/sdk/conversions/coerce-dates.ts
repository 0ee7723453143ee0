import { tz as inZone } from '@date-fns/tz';
import { format, isValid, parseISO } from 'date-fns';
import { getLocalTimeZone, safeParseISO } from '../dates/instants';
import { formatWallClock, parseISOWallClock, parseWallClock } from '../dates/wall-clock';
import { isDictionary, isStringNotEmpty, isStringTrimmedNotEmpty } from '../guards';
import { OFFSET_DATE_TIME_DATA_DISPLAY_FORMAT } from '../values/date-texts';
import { ZonedDateTime } from '../values/zoned-date-time';

/** Rewrites a date or time in its data format; an instant becomes what the device's clock shows. */
export function coerceWallClock(value: unknown, pattern: string): string | null {
  if (!isStringTrimmedNotEmpty(value)) return null;
  const text = value.trim();
  const date = [parseWallClock(text, pattern), parseISOWallClock(text)].find(isValid);
  return date ? formatWallClock(date, pattern) : null;
}

/** Written with the device's offset. */
export function coerceOffsetDateTime(value: unknown): string | null {
  const date = isStringTrimmedNotEmpty(value) && safeParseISO(value.trim());
  return date ? format(date, OFFSET_DATE_TIME_DATA_DISPLAY_FORMAT) : null;
}

/** A text with its own offset is that instant; any other is wall-clock time in the zone. */
export function coerceZonedDateTime(value: unknown): ZonedDateTime | null {
  const { value: text, tz } = isDictionary(value) ? value : { value, tz: getLocalTimeZone() };
  if (!isStringNotEmpty(text) || !isStringNotEmpty(tz)) return null;
  const date = parseISO(text, { in: inZone(tz) });
  if (!isValid(date)) return null;
  return { value: new Date(+date).toISOString().replace('Z', '+00:00'), tz };
}
