/*
 * Names the text formats in which dates and times are stored, and checks texts against them. The
 * longer formats are built from the shorter ones, so a change to the date or time part reaches
 * each format and guard that rests on it.
 */
import { isValidDateFormat } from '../dates/wall-clock';
import { isString } from '../guards';

export const DATE_DATA_FORMAT = 'yyyy-MM-dd';
export const TIME_DATA_FORMAT = 'HH:mm:ss';
/**
 * The quotes make T a plain letter of the text instead of a pattern sign.
 */
export const DATE_TIME_DATA_FORMAT = `${DATE_DATA_FORMAT}'T'${TIME_DATA_FORMAT}`;
/** Reads a fraction of one to eleven digits. */
export const OFFSET_DATE_TIME_DATA_FORMAT = `${DATE_TIME_DATA_FORMAT}.SSSSSSSSSSSxxx`;
export const OFFSET_DATE_TIME_DATA_FORMAT_NO_MILLISECONDS = `${DATE_TIME_DATA_FORMAT}xxx`;
/** How offset date-times are written. */
export const OFFSET_DATE_TIME_DATA_DISPLAY_FORMAT = `${DATE_TIME_DATA_FORMAT}.SSSxxx`;

export function isDate(value: unknown): value is string {
  return isString(value) && isValidDateFormat(value, DATE_DATA_FORMAT);
}

export function isTime(value: unknown): value is string {
  return isString(value) && isValidDateFormat(value, TIME_DATA_FORMAT);
}

export function isDateTime(value: unknown): value is string {
  return isString(value) && isValidDateFormat(value, DATE_TIME_DATA_FORMAT);
}

export function isOffsetDateTime(value: unknown): value is string {
  // The first format demands a fraction, so a text that ends its seconds without one passes only
  // by the second.
  return (
    isString(value) &&
    (isValidDateFormat(value, OFFSET_DATE_TIME_DATA_FORMAT) ||
      isValidDateFormat(value, OFFSET_DATE_TIME_DATA_FORMAT_NO_MILLISECONDS))
  );
}
