/*
 * Tells whether an unknown value is a list of texts or a list of records.
 */
import { isArrayOfType, isDictionary, isString } from '../guards';

export function isStringArray(value: unknown): value is string[] {
  return isArrayOfType(value, isString);
}

/** The records of a repeat. */
export function isRepeat(value: unknown): value is Record<string, unknown>[] {
  return isArrayOfType(value, isDictionary);
}
