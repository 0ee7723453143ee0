import { isValid, parse, parseISO } from 'date-fns';
import { parseWallClock } from './wall-clock';

export function safeParseISO(text: string): Date | undefined {
  const date = parseISO(text);
  return isValid(date) ? date : undefined;
}

/** Reads a text in the device's time zone, by the pattern when that fits, else as ISO 8601. */
export function parseFallbackISO(text: string, pattern?: string): Date | undefined {
  const date = pattern ? parseInstant(text, pattern) : undefined;
  return date && isValid(date) ? date : safeParseISO(text);
}

function parseInstant(text: string, pattern: string): Date {
  // Beside an offset, the hour that the device's clock skips in spring is an hour like any other.
  return /x$/i.test(pattern) ? new Date(+parseWallClock(text, pattern)) : parse(text, pattern, new Date());
}

/** The IANA name of the device's time zone. */
export function getLocalTimeZone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone;
}
