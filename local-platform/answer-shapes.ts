/*
 * Describes how answers to form fields are stored, as small yes-or-no tests that are combined into
 * larger ones. `optional`, `listOf` and `recordOf` take tests and return new ones, and
 * `answerShapes` picks one by field type. The table is partial, so a lookup may find no test for a
 * type.
 */
import type { FieldType } from './content/shapes.ts';
import { isRecord } from './http.ts';

export type Test = (value: unknown) => boolean;
type Shape = Record<string, Test>;

export const isText: Test = (value) => typeof value === 'string';
/**
 * Converts nothing: the text "5" fails, as do NaN and the infinities.
 */
const isNumber: Test = (value) => Number.isFinite(value);
export const isFilled: Test = (value) => typeof value === 'string' && value.trim() !== '';
const matches =
  (pattern: RegExp): Test =>
  (value) =>
    typeof value === 'string' && pattern.test(value);
/**
 * Only undefined counts as left out; null goes to the inner test.
 */
export const optional =
  (test: Test): Test =>
  (value) =>
    value === undefined || test(value);
/**
 * An empty list passes.
 */
export const listOf =
  (test: Test): Test =>
  (value) =>
    Array.isArray(value) && value.every(test);

/** A record whose members pass; it may have further ones. */
export function recordOf(shape: Shape): Test {
  return (value) => isRecord(value) && Object.entries(shape).every(([key, test]) => test(value[key]));
}

const isDate = matches(/^\d{4}-(0\d|1[0-2])-([0-2]\d|3[01])$/);
const isTime = matches(/^([01]\d|2[0-3]):[0-5]\d:[0-5]\d$/);
/**
 * Exactly one "T" must part date and time; a second one leaves something in `rest` and fails.
 */
const isDateTime: Test = (value) => {
  const [date, time, ...rest] = String(value).split('T');
  return isDate(date) && isTime(time) && !rest.length;
};
/**
 * Needs milliseconds and a UTC offset written as +00:00. The ten characters cut off are that
 * ending, such as ".250+00:00", and what remains is tested as a plain date and time.
 */
const isInstant: Test = (value) =>
  matches(/\.\d{3}\+00:00$/)(value) && isDateTime(String(value).slice(0, -10));
const isSeed = recordOf({ _id: (id) => isFilled(id) || isNumber(id), _display: isText });
const isPath = listOf(recordOf({ id: isFilled, label: isText }));
const isFileList = listOf(recordOf({ id: isFilled, name: isText }));
const isPosition = recordOf({ lat: isNumber, lng: isNumber, zoom: optional(isNumber) });
/**
 * Expects a record, since destructuring null would throw. At least one text must be given and none
 * may be blank. Once any of lat, lng and zoom is there, the position must be whole: a city alone
 * passes, a city with only lat fails.
 */
const isAddress: Test = (value) => {
  const { lat, lng, zoom, ...texts } = value as Record<string, unknown>;
  const hasPosition = [lat, lng, zoom].some((one) => one !== undefined && one !== null);
  return (
    Object.values(texts).some(isFilled) &&
    Object.values(texts).every(isFilled) &&
    (!hasPosition || isPosition(value))
  );
};

/** How the answer to a field of each type is stored. */
export const answerShapes: Partial<Record<FieldType, Test>> = {
  Text: isText,
  MultiText: isText,
  Phone: isText,
  Email: isText,
  Website: isText,
  Number: isNumber,
  Bool: (value) => typeof value === 'boolean',
  // Amounts are whole hundredths.
  Cost: recordOf({ amount: (amount) => Number.isInteger(amount), currency: isFilled }),
  Date: isDate,
  Time: isTime,
  DateTime: isDateTime,
  ZonedDateTime: recordOf({ value: isInstant, tz: isFilled }),
  // Either the plain text of a choice or a record with its id and display text.
  Choice: (value) => isFilled(value) || isSeed(value),
  MultiChoice: listOf(isFilled),
  Lookup: isSeed,
  TextArray: listOf(isText),
  ImageList: isFileList,
  FileList: isFileList,
  SoundList: isFileList,
  VideoList: isFileList,
  GeoLocation: isPosition,
  // The empty shape only makes sure of a record, and must come first for `isAddress` to take it
  // apart.
  Address: (value) => recordOf({})(value) && isAddress(value),
  Hierarchy: recordOf({ id: isFilled, label: isText, path: isPath }),
  Link: recordOf({ type: isFilled, id: isFilled, label: isText }),
  Signature: matches(/^data:image\/png;base64,[A-Za-z\d+/]+=*$/),
  Repeat: listOf(recordOf({ _id: (id) => isFilled(id) || isNumber(id) })),
  Step: recordOf({ _lastViewedAt: isInstant, _lastCompletedAt: optional(isInstant) }),
};
