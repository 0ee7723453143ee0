/**
 * Narrows unknown values to types at run time and combines small checks into larger ones.
 * Functions for arrays, dictionaries and optional values take a `Guard` and apply it to what they
 * find, while those for enumerations build a `Guard` from the values of the enumeration. No check
 * converts its input, so the text '0' is not the number 0. An empty array or dictionary passes
 * whatever guard is given, as there is nothing to refuse.
 */
export type Guard<T> = (value: unknown) => value is T;

/**
 * Null passes, as the type says, and so do arrays; functions do not.
 */
export function isObject(value: unknown): value is object | null {
  return typeof value === 'object';
}

export function isString(value: unknown): value is string {
  return typeof value === 'string';
}

export function isStringNotEmpty(value: unknown): value is string {
  return isString(value) && value.length > 0;
}

/**
 * Refuses a text of nothing but white space, which `isStringNotEmpty` accepts.
 */
export function isStringTrimmedNotEmpty(value: unknown): value is string {
  return isString(value) && value.trim().length > 0;
}

/**
 * NaN and the infinities pass too, so code that calculates with the value must check for them
 * itself.
 */
export function isNumber(value: unknown): value is number {
  return typeof value === 'number';
}

export function isBoolean(value: unknown): value is boolean {
  return typeof value === 'boolean';
}

/**
 * Instances of classes pass, which lets the error code read `type` and `code` from an Error. An
 * own symbol key makes a value fail.
 */
export function isDictionary(value: unknown): value is Record<string, unknown> {
  return (
    typeof value === 'object' &&
    value !== null &&
    !Array.isArray(value) &&
    Object.getOwnPropertySymbols(value).length === 0
  );
}

/** A dictionary as JSON makes it, not an instance of a class. */
export function isJSONObject(value: unknown): value is Record<string, unknown> {
  if (!isDictionary(value)) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

/**
 * Refuses just null and undefined: 0, false and an empty text are values.
 */
export function isNotNull<T>(value: T): value is NonNullable<T> {
  return value !== null && value !== undefined;
}

export function isDictionaryOfType<T>(value: unknown, guard: Guard<T>): value is Record<string, T> {
  return isDictionary(value) && Object.values(value).every(guard);
}

export function isArrayOfType<T>(value: unknown, guard: Guard<T>): value is T[] {
  return Array.isArray(value) && value.every(guard);
}

/** Null is not missing: it passes only when the guard accepts it. */
export function isOptionalType<T>(value: unknown, guard: Guard<T>): value is T | undefined {
  return value === undefined || guard(value);
}

/** Compares with the values of an enumeration, not with the names of its members. */
export function isValueOfStringEnumType<T extends string>(type: Record<string, T>): Guard<T> {
  // The set is built once for each guard, so keep the guard when many values are to be checked.
  const values = new Set<unknown>(Object.values(type));
  return (value): value is T => values.has(value);
}

export function isValueOfNumberEnumType<T extends number>(type: Record<string, T | string>): Guard<T> {
  // A numeric enumeration also holds its member names, keyed by number.
  const values = new Set<unknown>(Object.values(type).filter(isNumber));
  // With `ErrorType`, 3 passes, while 12, '3' and 'Unauthorized' do not.
  return (value): value is T => values.has(value);
}

/**
 * For a text the length counts UTF-16 units, so a single 😀 has length 2.
 */
export function hasLengthAtLeast(value: string | readonly unknown[], length: number): boolean {
  return value.length >= length;
}

export function hasLengthExact(value: string | readonly unknown[], length: number): boolean {
  return value.length === length;
}

/**
 * The cast is a promise by the caller: an object with more properties than its type declares
 * yields those keys as well.
 */
export function objectKeys<T extends object>(value: T): (keyof T & string)[] {
  return Object.keys(value) as (keyof T & string)[];
}
