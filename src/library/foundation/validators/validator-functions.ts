import type { AbstractControl, ValidatorFn } from '@angular/forms';
import { Validators } from '@angular/forms';
import { REGEXP_EMAIL, REGEXP_WEBSITE, isJSONObject, isString } from '@sdk';
import { Regexps } from '../regexps';

/** The part of the expression parser that a validator needs. */
interface ExpressionValidator {
  validate(text: string): boolean;
}

type Measure = (value: unknown, limit: number | string) => number | string;

const asItIs: Measure = (value) => value as number | string;

/** Makers of validators whose error is `{ message }`. All but `required` pass empty values. */
export const ValidatorFunctions = Object.freeze({
  custom,
  required: (message: string) => custom((value) => !isEmpty(value), message),
  pattern,
  alphanumeric: (message: string) => pattern(Regexps.REGEXP_ALPHA_NUMERIC, message),
  lettersOnly: (message: string) => pattern(Regexps.REGEXP_LETTERS_ONLY, message),
  noWhiteSpaces: (message: string) => pattern(Regexps.REGEXP_NO_WHITE_SPACES, message),
  email: (message: string) => pattern(REGEXP_EMAIL, message),
  website: (message: string) => pattern(REGEXP_WEBSITE, message),
  isValidExpression: (parser: ExpressionValidator, message: string) =>
    optional((value) => isString(value) && parser.validate(value), message),
  // Beside a number the comparison reads texts as numbers, and what is none fails it. Dates and times are texts.
  // `measure.ts` reads the others, and brings all there is of dates along: the sign-in must not wait for it.
  min: (limit: number | string, message: string, measure: Measure = asItIs) =>
    optional((value) => measure(value, limit) >= limit, message),
  max: (limit: number | string, message: string, measure: Measure = asItIs) =>
    optional((value) => measure(value, limit) <= limit, message),
  minLength: (limit: number, message: string) =>
    optional((value) => !hasLength(value) || value.length >= limit, message),
  maxLength: (limit: number, message: string) =>
    optional((value) => !hasLength(value) || value.length <= limit, message),
  compose,
  combine: (...validators: ValidatorFn[]) => compose(validators),
  isEmpty,
});

function custom(
  predicate: (value: unknown, control: AbstractControl) => unknown,
  message: string,
): ValidatorFn {
  return (control) => (predicate(control.value, control) ? null : { message });
}

function optional(predicate: (value: unknown) => boolean, message: string): ValidatorFn {
  return custom((value) => isEmpty(value) || predicate(value), message);
}

function pattern(expression: RegExp | string, message: string): ValidatorFn {
  // A global expression remembers where it stopped, so each check has its own.
  return optional((value) => isString(value) && new RegExp(expression).test(value), message);
}

/** One validator for all; of several errors the last one's message stays. Nothing for an empty list. */
function compose(validators?: ValidatorFn[] | null): ValidatorFn | null {
  return Validators.compose(validators ?? []);
}

/** Lists, dates and files are never empty, records are when all their members are. */
function isEmpty(value: unknown): boolean {
  if (value === null || value === undefined || value === '') return true;
  return isJSONObject(value) && Object.values(value).every(isEmpty);
}

const hasLength = (value: unknown): value is string | unknown[] => isString(value) || Array.isArray(value);
