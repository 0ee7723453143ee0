/*
 * Turns a loose value into the shape that a descriptor asks for, by way of a table with one
 * coercion per data type. Most coercions first reduce the value with single or widen it with
 * items, then convert it or check it with verifyDataType. Records go through coerceRecord, which
 * calls coerceDataToTarget again for each named child, so descriptors may nest to any depth.
 * Failure is reported as null and not thrown; inside a record it means that the key is left out.
 */
import {
  Guard,
  hasLengthAtLeast,
  isArrayOfType,
  isBoolean,
  isDictionary,
  isNotNull,
  isNumber,
  isString,
} from '../guards';
import { isClaim, isClaimsRecord, mapClaimsToClaimsRecord } from '../values/claim';
import { DataType } from '../values/data-type';
import { DATE_DATA_FORMAT, DATE_TIME_DATA_FORMAT, TIME_DATA_FORMAT } from '../values/date-texts';
import { isFileData } from '../values/file-data';
import { isHierarchyUnitsPath } from '../values/hierarchy';
import { coerceOffsetDateTime, coerceWallClock, coerceZonedDateTime } from './coerce-dates';
import { DataTypeValues, verifyDataType } from './verify-data-type';

/** What a value is to become. */
export interface DataTypeDescriptor<T extends DataType = DataType> {
  type: T;
  /** Decimal places of a number, 0 to 100. */
  precision?: number | null;
  /** Of a data seed or choice by output, of a repeat by field. */
  children?: Record<string, DataTypeDescriptor>;
}

/** Brings a value of any origin into the shape of a type, or gives null where that is impossible. */
export function coerceDataToTarget<T extends DataType>(
  value: unknown,
  descriptor: DataTypeDescriptor<T>,
): DataTypeValues[T] | null {
  // Coercions can rely on a value that is not null. A type without an entry, such as one from
  // newer data, gives null too.
  return isNotNull(value) ? (coercions[descriptor.type]?.(value, descriptor) ?? null) : null;
}

type Coercion<T> = (value: unknown, descriptor: DataTypeDescriptor) => T | null;

/**
 * The mapped type demands an entry for each data type. ofShape and listOf are called while this
 * table is built, which works because function declarations are hoisted; as constants further down
 * they would throw on loading.
 */
const coercions: { [T in DataType]: Coercion<DataTypeValues[T]> } = {
  [DataType.Number]: coerceNumber,
  [DataType.Boolean]: coerceBoolean,
  [DataType.String]: coerceText,
  [DataType.Phone]: coerceText,
  [DataType.Email]: coerceText,
  [DataType.Website]: coerceText,
  [DataType.Date]: (value) => coerceWallClock(single(value), DATE_DATA_FORMAT),
  [DataType.Time]: (value) => coerceWallClock(single(value), TIME_DATA_FORMAT),
  [DataType.DateTime]: (value) => coerceWallClock(single(value), DATE_TIME_DATA_FORMAT),
  [DataType.OffsetDateTime]: (value) => coerceOffsetDateTime(single(value)),
  // Any text or number survives coerceText, so the pattern of a signature has to be checked
  // afterwards: 'nobody' gives null.
  [DataType.Signature]: (value) => verified(coerceText(value), DataType.Signature),
  // The children decide the form: with them a choice is a record, without them a text, and a
  // record then gives null.
  [DataType.Choice]: (value, descriptor) =>
    descriptor.children ? coerceDataSeed(value, descriptor) : coerceText(value),
  [DataType.ZonedDateTime]: (value) => coerceZonedDateTime(single(value)),
  [DataType.Cost]: ofShape(DataType.Cost),
  [DataType.GeoLocation]: ofShape(DataType.GeoLocation),
  [DataType.Address]: ofShape(DataType.Address),
  [DataType.Link]: ofShape(DataType.Link),
  [DataType.HierarchyStep]: ofShape(DataType.HierarchyStep),
  [DataType.HierarchyUnit]: ofShape(DataType.HierarchyUnit),
  [DataType.DataSeed]: coerceDataSeed,
  [DataType.Claim]: ofShape(DataType.Claim),
  [DataType.ClaimsRecord]: coerceClaimsRecord,
  [DataType.CompanyInfo]: ofShape(DataType.CompanyInfo),
  [DataType.Manager]: ofShape(DataType.Manager),
  [DataType.StringArray]: listOf(isString),
  [DataType.MultiChoice]: listOf(isString),
  // Items that are no records are dropped, but a record that loses all its fields stays as {}.
  // Unlike the lists made by listOf, the result may be empty.
  [DataType.Repeat]: (value, descriptor) =>
    items(value)
      .map((item) => coerceRecord(item, descriptor))
      .filter(isNotNull),
  [DataType.FileList]: listOf(isFileData),
  [DataType.ImageList]: listOf(isFileData),
  [DataType.SoundList]: listOf(isFileData),
  [DataType.VideoList]: listOf(isFileData),
  [DataType.HierarchyPath]: (value) => verified(items(value), DataType.HierarchyPath),
  // Must not go through items, which would cut each inner path down to its first step. Hence a
  // single path is not wrapped either.
  [DataType.HierarchyPaths]: (value) => (isHierarchyUnitsPath(value) ? value : null),
};

/** A list stands for its first item. */
function single(value: unknown): unknown {
  // Nested lists are followed down, so [['5'], '6'] gives '5'; an empty list ends in undefined and
  // so in null.
  if (Array.isArray(value)) return single(value[0]);
  return isString(value) || isNumber(value) || isBoolean(value) || isDictionary(value) ? value : null;
}

/** A single value stands for a list of one. */
function items(value: unknown): unknown[] {
  // Each element is reduced by itself: [['a', 'b'], 'c'] becomes ['a', 'c'].
  return Array.isArray(value) ? value.map(single) : [single(value)];
}

function verified<T extends DataType>(value: unknown, type: T): DataTypeValues[T] | null {
  return verifyDataType(value, type) ? value : null;
}

function ofShape<T extends DataType>(type: T): Coercion<DataTypeValues[T]> {
  // Checks without converting: a record that does not fit is refused whole.
  return (value) => verified(single(value), type);
}

function listOf<T>(guard: Guard<T>): Coercion<T[]> {
  return (value) => {
    const list = items(value);
    // All or nothing: ['a', 1] gives null, not ['a']. An empty list counts as no value.
    return isArrayOfType(list, guard) && hasLengthAtLeast(list, 1) ? list : null;
  };
}

function coerceNumber(value: unknown, { precision }: DataTypeDescriptor): number | null {
  const data = single(value);
  // parseFloat reads as far as it can, so ' 12abc' gives 12 and '1,234' gives 1; a text without a
  // leading number gives NaN, refused below.
  const number = isString(data) ? parseFloat(data) : data;
  // A division by zero gives no number that could be stored.
  if (!isNumber(number) || !Number.isFinite(number)) return null;
  // Rounding a small negative number gives -0, which would show as such.
  return isNotNull(precision) ? Number(number.toFixed(precision)) || 0 : number;
}

function coerceBoolean(value: unknown): boolean | null {
  const data = single(value);
  if (isBoolean(data)) return data;
  // False for anything but a text, which matches neither word; the number 1 therefore gives null.
  const text = isString(data) && data.trim().toLowerCase();
  return text === 'true' ? true : text === 'false' ? false : null;
}

function coerceText(value: unknown): string | null {
  const data = single(value);
  // Texts stay as they are, untrimmed. Number.isFinite keeps NaN and the infinities from becoming
  // words.
  return isString(data) || Number.isFinite(data) ? String(data) : null;
}

function coerceClaimsRecord(value: unknown): DataTypeValues[DataType.ClaimsRecord] | null {
  if (isClaimsRecord(value)) return value;
  // Takes the list itself, since single would keep the first claim alone. Claims of one type are
  // gathered: two of type 'a' give { a: ['1', '2'] }.
  return isArrayOfType(value, isClaim) ? mapClaimsToClaimsRecord(value) : null;
}

function coerceDataSeed(value: unknown, descriptor: DataTypeDescriptor) {
  // Verified after the children were applied, because they may have dropped or converted a key
  // that a seed needs.
  return verified(coerceRecord(single(value), descriptor), DataType.DataSeed);
}

/** Keeps what the descriptor names and can be coerced; without children the record stays whole. */
function coerceRecord(value: unknown, { children }: DataTypeDescriptor): Record<string, unknown> | null {
  if (!isDictionary(value)) return null;
  if (!children) return value;
  // The filter on own keys comes first: a key without a descriptor would otherwise make the nested
  // call read the type of undefined and throw.
  const entries = Object.entries(value)
    .filter(([key]) => Object.hasOwn(children, key))
    .map(([key, data]) => [key, coerceDataToTarget(data, children[key])] as const);
  return Object.fromEntries(entries.filter(([, data]) => data !== null));
}
