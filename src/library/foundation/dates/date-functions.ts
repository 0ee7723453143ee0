import {
  DATE_DATA_FORMAT,
  DATE_TIME_DATA_FORMAT,
  DataType,
  FieldType,
  TIME_DATA_FORMAT,
  getLocalTimeZone,
  isValidDateFormat,
  parseFallbackISO,
  parseWallClock,
  safeParseISO,
} from '@sdk';
import { format as formatDate, isValid, startOfMinute } from 'date-fns';
import {
  DATE_DISPLAY_FORMAT,
  DATE_TIME_DISPLAY_FORMAT,
  DATE_TIME_MILLIS_FORMAT,
  DATE_TIME_MILLIS_OFFSET_FORMAT,
  TIME_24H_FORMAT,
  TIME_DISPLAY_FORMAT,
} from './date-patterns';
import { durationToSeconds, secondsToDuration } from './durations';
import { normalizeDateFormat, normalizeDateTimeFormat, normalizeTimeFormat } from './normalize-format';
import { hasLetter, namesOffset } from './quoted-pattern';

/** Fields and data of dates and times name their types alike. */
type DateType = DataType | FieldType;

const dataFormats = [
  DATE_DATA_FORMAT,
  DATE_TIME_DATA_FORMAT,
  TIME_DATA_FORMAT,
  DATE_TIME_MILLIS_FORMAT,
  DATE_TIME_MILLIS_OFFSET_FORMAT,
];

export const DateFunctions = Object.freeze({
  displayFormatByType,
  inputFormatByType,
  modelFormatByType,
  isValidFormat,
  getFormat,
  safeParseISO,
  parseFallbackISO,
  getDateTimeFormattedNow,
  getLocalTimeZone,
  getUTCTimestamp,
  durationToSeconds,
  secondsToDuration,
});

/** The pattern in which a value is shown, from the one that a form designer wrote. */
function displayFormatByType(type: DateType, format?: string | null, fallback?: string): string | undefined {
  switch (type as string) {
    case DataType.Date:
      return normalizeDateFormat(format, fallback || DATE_DISPLAY_FORMAT);
    case DataType.Time:
      return normalizeTimeFormat(format, fallback || TIME_DISPLAY_FORMAT);
    case DataType.DateTime:
    case DataType.OffsetDateTime:
      return normalizeDateTimeFormat(format, fallback || DATE_TIME_DISPLAY_FORMAT, true);
    default:
      return undefined;
  }
}

/** The pattern in which a value is typed: fixed but for the half of the day, which follows the display. */
function inputFormatByType(type: DateType, format?: string | null): string | undefined {
  const has12Hours = hasLetter(displayFormatByType(type, format) ?? '', /a/);
  const time = has12Hours ? TIME_DISPLAY_FORMAT : TIME_24H_FORMAT;
  switch (type as string) {
    case DataType.Date:
      return DATE_DISPLAY_FORMAT;
    case DataType.Time:
      return time;
    case DataType.DateTime:
    case DataType.OffsetDateTime:
      return `${DATE_DISPLAY_FORMAT} ${time}`;
    default:
      return undefined;
  }
}

/** The pattern in which a value is stored. */
function modelFormatByType(type: DateType): string | undefined {
  switch (type as string) {
    case DataType.Date:
      return DATE_DATA_FORMAT;
    case DataType.Time:
      return TIME_DATA_FORMAT;
    case DataType.DateTime:
    case DataType.OffsetDateTime:
      return DATE_TIME_DATA_FORMAT;
    default:
      return undefined;
  }
}

/** Whether the pattern reads the text as a real date and would write it in exactly the same way. */
function isValidFormat(text: string | null | undefined, pattern: string): boolean {
  if (!text || !namesOffset(pattern)) return isValidDateFormat(text, pattern);
  try {
    const instant = new Date(+parseWallClock(text, pattern));
    return isValid(instant) && zeroAsZ(formatDate(instant, pattern)) === zeroAsZ(text);
  } catch {
    return false;
  }
}

/** The first of the data patterns in which the text is valid. */
function getFormat(text: string | null | undefined): string | undefined {
  return dataFormats.find((pattern) => isValidFormat(text, pattern));
}

/** The local time without its seconds, as it is stored. */
function getDateTimeFormattedNow(): string {
  return formatDate(startOfMinute(new Date()), DATE_TIME_DATA_FORMAT);
}

/** The instant in UTC, as the platform wants it written: never with a "Z". */
function getUTCTimestamp(date: Date = new Date()): string {
  return date.toISOString().replace('Z', '+00:00');
}

// "XXX" writes a zero offset as "Z", our own time stamps write "+00:00".
const zeroAsZ = (text: string) => text.replace(/\+00:00$/, 'Z');
