import { isValid, parse, parseISO } from 'date-fns';

export function safeParseISO(text: string): Date | undefined {
  const date = parseISO(text);
  return isValid(date) ? date : undefined;
}

/** Reads a text in the device's time zone, by the pattern when that fits, else as ISO 8601. */
export function parseFallbackISO(text: string, pattern?: string): Date | undefined {
  const date = pattern ? parse(text, pattern, new Date()) : undefined;
  return date && isValid(date) ? date : safeParseISO(text);
}

/** The IANA name of the device's time zone. */
export function getLocalTimeZone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone;
}
