/*
 * Gives expressions their date, number, list and claim functions. The date functions share one
 * reader and write their result back as wall-clock text; input that can't be read is returned as
 * it came, with a warning, so that evaluation goes on.
 */
import {
  DATE_DATA_FORMAT,
  DATE_TIME_DATA_FORMAT,
  TIME_DATA_FORMAT,
  formatWallClock,
  isString,
  parseISOWallClock,
} from '@sdk';
import type { Duration } from 'date-fns';
import { add, isValid } from 'date-fns';

/** What expressions may call. Each function gets the evaluation's context after the written arguments. */
export const ExpressionFunctions = Object.freeze({
  add: (dateTime: unknown, amount: unknown, unit: keyof Duration) => {
    // Only text is read, so a Date object or a number ends in the warning below.
    const date = readDate(dateTime);
    // An amount from a text field would be joined to others instead of added.
    const duration = { [unit]: Number(amount ?? 0) };
    if (date) return formatWallClock(add(date, duration), DATE_TIME_DATA_FORMAT);
    console.warn('Date: functions.add - invalid input', dateTime, amount, unit);
    return dateTime;
  },
  toDate: (value: unknown) => rewriteDate('toDate', value, DATE_DATA_FORMAT),
  toTime: (value: unknown) => rewriteDate('toTime', value, TIME_DATA_FORMAT),
  // A falsy value gives undefined, not an empty list, and that includes the number 0. Figures at
  // the start of a text are enough: '3.5 kg' gives 3.5, while 'x' gives NaN.
  toNumbers: (value: unknown) => (value ? toList(value).map((item) => parseFloat(String(item))) : undefined),
  some: (list: Record<string, unknown>[], key: string, value: unknown) =>
    list.some((item) => item[key] === value),
  // Without a separator the context stands in its place.
  concat: (list: unknown[], separator: unknown) => list.join(isString(separator) ? separator : ','),
  getClaimValues: (claims: Record<string, unknown>, type: string) => {
    console.warn('getClaimValues deprecated in 1.17, replaced by mapUserToUserContext');
    // A single claim is wrapped in a list; an absent or falsy one gives null.
    return Object.hasOwn(claims, type) && claims[type] ? toList(claims[type]) : null;
  },
});

/**
 * The name serves the warning alone.
 */
function rewriteDate(name: string, value: unknown, pattern: string): unknown {
  const date = readDate(value);
  if (date) return formatWallClock(date, pattern);
  console.warn(`Date: functions.${name} - invalid input`, value);
  return value;
}

function readDate(value: unknown): Date | undefined {
  const date = isString(value) ? parseISOWallClock(value) : undefined;
  return date && isValid(date) ? date : undefined;
}

const toList = (value: unknown): unknown[] => (Array.isArray(value) ? value : [value]);
