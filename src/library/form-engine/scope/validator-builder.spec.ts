/*
 * Builds validators from stated rules through `ValidatorBuilder`, puts them on a control that
 * holds one value, and reads the message that the control reports. `errorOf` does this for the
 * tables below, which pair a rule with values that pass and values that fail. The clock never
 * comes from the machine: `now` is noon on 31 March 2024 unless a test passes another. The second
 * suite repeats the rules about now in several time zones, since their outcome must not depend on
 * the zone in which the tests run.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { FieldValidator, ValidatorType } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { describeInTimeZones } from '@library/foundation/testing/time-zones';
import { KnControl } from '@library/controls/kn-control';
import { ValidatorBuilder } from './validator-builder';

const {
  Min,
  Max,
  MinLength,
  Pattern,
  Alphanumeric,
  Email,
  Website,
  Expression,
  BeforeNow,
  AfterNow,
  Required,
} = ValidatorType;

beforeEach(() => void TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

/**
 * The message of the rule that the value breaks, or undefined if it passes. Expressions find the
 * value as `$self` and `limit` as 5 in their scope, so `$self < limit` accepts 4 and refuses 5.
 */
function errorOf(value: unknown, rules: FieldValidator[], now = '2024-03-31T12:00:00'): string | undefined {
  const createContext = (self: unknown) => ({ self, root: {}, now });
  const validators = TestBed.inject(ValidatorBuilder).createValidators(
    rules,
    () => ({ limit: 5 }),
    createContext,
  );
  return new KnControl(validators, null, null, value).errors?.['message'];
}

describe('The rules of a field', () => {
  // Each row holds a name, a rule, the values that pass and those that fail. A limit that is a day
  // takes in the whole day: 23:59 on the last day passes, the next midnight fails. Zoned values
  // count by the day in their own zone: 03:00 UTC on 2 February is still 22:00 on the 1st in New
  // York, while 21:00 UTC on the 1st is already the 2nd in Sydney. Amounts are held in hundredths,
  // so 5000 meets a limit of 50 and 5001 does not.
  it.each<[string, FieldValidator, unknown[], unknown[]]>([
    ['a least number', { type: Min, value: '3' }, [3, '10', '', null], [2, 'x']],
    [
      'a first day',
      { type: Min, value: '2024-02-01' },
      ['2024-02-01', '2024-02-01T00:00:00'],
      ['2024-01-31'],
    ],
    [
      'a last day',
      { type: Max, value: '2024-02-01' },
      ['2024-02-01T23:59:00'],
      ['2024-02-02', '2024-02-02T00:00:00'],
    ],
    [
      'a first hour, if only of a day',
      { type: Min, value: '2024-02-01T10:00:00.000Z' },
      ['2024-02-01', '2024-02-01T10:00:00'],
      ['2024-01-31', '2024-02-01T09:59:00'],
    ],
    [
      'a first year, and a first hour',
      { type: Min, value: '09' },
      ['2024-02-01', '09:30:00', '10'],
      ['08:59:00', '8', 'x'],
    ],
    [
      'a last year',
      { type: Max, value: '2024' },
      ['2024-12-31', 2024],
      ['2025-01-01', '2025-01-01T00:00:00'],
    ],
    ['nothing without a limit', { type: MinLength }, ['a'], []],
    ['a latest time', { type: Max, value: '17:00' }, ['09:00:00', '17:00:00'], ['17:01:00']],
    [
      'a last day where the time is',
      { type: Max, value: '2024-02-01' },
      [{ value: '2024-02-02T03:00:00.000+00:00', tz: 'America/New_York' }],
      [{ value: '2024-02-01T21:00:00.000+00:00', tz: 'Australia/Sydney' }],
    ],
    [
      'an amount',
      { type: Max, value: 50 },
      [{ amount: 5000, currency: 'AUD' }],
      [{ amount: 5001, currency: 'AUD' }],
    ],
    ['a length', { type: MinLength, value: 2 }, ['ab', [1, 2], 7], ['a', [1]]],
    ['a pattern', { type: Pattern, value: 'b+$' }, ['ab', ''], ['ba', 5]],
    ['letters and digits', { type: Alphanumeric }, ['a1'], ['a 1']],
    ['an address', { type: Email }, ['a@b'], ['a']],
    ['a page', { type: Website }, ['www.x.com'], ['x']],
    ['an expression', { type: Expression, value: '$self < limit' }, [4], [5, 6]],
    ['nothing of their own for an answer', { type: Required }, ['', null], []],
  ])('ask for %s', (_, rule, good, bad) => {
    // The message is set here, so that a row tests the judgement alone and not the usual wording.
    for (const value of good) expect(errorOf(value, [{ ...rule, message: 'bad' }])).toBeUndefined();
    for (const value of bad) expect(errorOf(value, [{ ...rule, message: 'bad' }])).toBe('bad');
  });

  it('give the message of the first that fails', () => {
    // The last rule fails for any value, so 1 and 12 each break two rules and show which message
    // wins. 5 lies within both limits and breaks only the last.
    const rules = [
      { type: Min, value: 3, message: 'few' },
      { type: Max, value: 10, message: 'many' },
      { type: Expression, value: 'false', message: 'never' },
    ];
    expect([1, 5, 12].map((value) => errorOf(value, rules))).toEqual(['few', 'never', 'many']);
  });

  // A message left out and an empty one are treated alike. `Min` and `Expression` have no usual
  // message of their own and get the general one; `Email` has its own. No translations are
  // provided, so the text expected is the key itself.
  it.each([
    [{ type: Min, value: 5 }, 1, SmartFormsTK.FormFieldErrorInvalid],
    [{ type: Expression, value: 'false', message: '' }, 1, SmartFormsTK.FormFieldErrorInvalid],
    [{ type: Email }, 'a', SharedTermsTK.ValidatorInvalidEmail],
  ])('say what is wrong also where %j does not', (rule, value, message) => {
    expect(errorOf(value, [rule])).toBe(message);
  });

  it('pass, with a warning, when they cannot be judged', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // The first does not compile as a regular expression, the second does not parse, and the third
    // parses but reads a name that the scope lacks.
    const broken = [
      { type: Pattern, value: '(' },
      { type: Expression, value: '1 +' },
      { type: Expression, value: 'missing.name' },
    ];
    for (const rule of broken) expect(errorOf('x', [{ ...rule, message: 'bad' }])).toBeUndefined();
    // Compares the whole list, so a rule that warned twice or not at all would fail the test too.
    // Only the first argument counts, as the error itself may follow it.
    expect(warn.mock.calls.map(([text]) => text)).toEqual([
      expect.stringContaining("pattern '('"),
      "FormValidators: cannot parse '1 +'",
      "FormValidators: cannot execute 'missing.name'",
    ]);
  });
});

// In Rome the clocks go forward on this day, so that 02:30 does not exist.
describeInTimeZones('A time', (timeZone) => {
  const fails = (type: ValidatorType) => (value: unknown) => !!errorOf(value, [{ type, message: 'bad' }]);

  // With now at 12:00, `BeforeNow` still accepts 12:05 and refuses 12:06, and `AfterNow` accepts
  // 11:55 and refuses 11:54. A time without a date is taken as today's. A plain date gets no such
  // margin, so today fails both rules. What is empty or no time at all passes.
  it.each<[ValidatorType, unknown[], unknown[]]>([
    [
      BeforeNow,
      ['2024-03-30', '2024-03-31T12:05:00', '2024-03-31T02:30:00', '02:30:00', '12:05:00', 'soon', ''],
      ['2024-03-31', '2024-04-01', '2024-03-31T12:06:00', '12:06:00'],
    ],
    [
      AfterNow,
      ['2024-04-01', '2024-03-31T11:55:00', '11:55:00', 'soon', null],
      ['2024-03-31', '2024-03-30', '2024-03-31T11:54:00', '2024-03-31T02:30:00', '02:30:00'],
    ],
  ])('is %s up to five minutes off, a date on no account today', (type, good, bad) => {
    // Comparing lists rather than counts makes a failure name the very values that were misjudged.
    expect(good.filter(fails(type))).toEqual([]);
    expect(bad.filter(fails(type))).toEqual(bad);
  });

  it('of another zone is compared as the instant that it is', () => {
    // A date string without an offset is read in the zone of the run, then written as UTC and
    // labelled with a different zone. In Rome 12:06 becomes 10:06 in UTC: compared by clock
    // reading it would lie before noon and pass `BeforeNow`, so only a comparison of instants
    // gives the expected result.
    const [early, late] = ['2024-03-31T11:54:00', '2024-03-31T12:06:00'].map((time) => ({
      value: new Date(time).toISOString().replace('Z', '+00:00'),
      tz: timeZone === 'UTC' ? 'Europe/Rome' : 'UTC',
    }));
    expect([early, late].filter(fails(BeforeNow))).toEqual([late]);
    expect([early, late].filter(fails(AfterNow))).toEqual([early]);
  });
});
