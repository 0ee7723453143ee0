/*
 * Builds validators that compare a value with the context's now or run an expression on it. They
 * are handed functions instead of data and call these when they check, so a validator that was
 * built once follows later answers. Both time rules share one function, which turns the value into
 * a distance in milliseconds and leaves the verdict to a small test.
 */
import { Service, inject } from '@angular/core';
import { ValidatorFn } from '@angular/forms';
import {
  DATE_DATA_FORMAT,
  TIME_DATA_FORMAT,
  formatWallClock,
  isString,
  isZonedDateTime,
  parseISOWallClock,
} from '@sdk';
import { startOfDay } from 'date-fns';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { FunctionTable } from '@library/expressions/compile-expression';
import { ExpressionContext } from '@library/expressions/expression-context';
import { ExpressionParser } from '@library/expressions/expression-parser';

export type CreateScope = () => Record<string, unknown>;
export type CreateContext = (self: unknown) => ExpressionContext;

/** Milliseconds: clocks differ, and filling in a form takes a while. */
const tolerance = 5 * 60 * 1000;

/** The rules that need the expression language or the time. What they cannot judge passes. */
@Service()
export class FormValidators {
  private readonly expressionParser = inject(ExpressionParser);

  beforeNow(createContext: CreateContext, message = ''): ValidatorFn {
    // As a date, today has distance 0 and fails. A time 4 minutes ahead, 240000, is within the
    // 300000 allowed and passes.
    return timeRule(createContext, message, (distance, isDate) =>
      isDate ? distance < 0 : distance <= tolerance,
    );
  }

  afterNow(createContext: CreateContext, message = ''): ValidatorFn {
    // Today fails here as well, so neither rule accepts it as a date; a time 4 minutes past,
    // -240000, passes.
    return timeRule(createContext, message, (distance, isDate) =>
      isDate ? distance > 0 : distance >= -tolerance,
    );
  }

  expression(
    createScope: CreateScope,
    createContext: CreateContext,
    functions: FunctionTable,
    expression: string,
    message = '',
  ): ValidatorFn {
    return ValidatorFunctions.custom((value) => {
      // Looked up during the check, so an expression that cannot be parsed costs a warning then,
      // not an error while the validators are built.
      const run = this.expressionParser.getFunc(expression);
      if (!run) {
        console.warn(`FormValidators: cannot parse '${expression}'`);
        return true;
      }
      try {
        return !!run(createScope(), createContext(value), functions);
      } catch (error) {
        console.warn(`FormValidators: cannot execute '${expression}'`, error);
        return true;
      }
    }, message);
  }
}

/** The test gets the milliseconds from now to the value, or from the beginning of today to a date. */
function timeRule(
  createContext: CreateContext,
  message: string,
  test: (distance: number, isDate: boolean) => boolean,
): ValidatorFn {
  return ValidatorFunctions.custom((value) => {
    const now = parseISOWallClock(createContext(value).now ?? '');
    const format = isString(value) ? DateFunctions.getFormat(value) : undefined;
    const isDate = format === DATE_DATA_FORMAT;
    const time = toWallClock(value, format, now);
    // A date is measured from midnight: from a now of 10:00, today would come out at minus 10
    // hours and pass as earlier.
    const distance = time ? +time - +(isDate ? startOfDay(now) : now) : NaN;
    // Comparisons with NaN are false, so without the first half a value that holds no readable
    // time would be rejected.
    return Number.isNaN(distance) || test(distance, isDate);
  }, message);
}

function toWallClock(value: unknown, format: string | undefined, now: Date): Date | undefined {
  if (isZonedDateTime(value)) return parseISOWallClock(value.value);
  if (!format) return undefined;
  // A bare time is put on the day of now: 09:30 with now at 10:00 gives minus 30 minutes.
  const day = format === TIME_DATA_FORMAT ? `${formatWallClock(now, DATE_DATA_FORMAT)}T` : '';
  return parseISOWallClock(`${day}${value}`);
}
