/*
 * Checks the functions offered to expressions and the two tests that tell paths from templates.
 * The date cases run through describeInTimeZones, since their results must not depend on the zone.
 */
import { describeInTimeZones } from '../testing/time-zones';
import { ExpressionFunctions } from './expression-functions';
import { isIdentifierExpression, isTemplateExpression } from './expression-tests';

const { add, getClaimValues, some, toDate, toNumbers, toTime } = ExpressionFunctions;

describeInTimeZones('ExpressionFunctions', () => {
  it('reckon with dates by the clock, also on the days when clocks change', () => {
    // February 2024 has 29 days, so the 31st is cut back to the last day. The next case adds both
    // months in one step and so keeps the 31st.
    expect(add('2024-01-31T10:00:00', 1, 'months')).toBe('2024-02-29T10:00:00');
    expect(add('2024-01-31T10:00:00', '2', 'months')).toBe('2024-03-31T10:00:00');
    // Much of Europe skips 02:30 on this date, yet the clock reading must come out.
    expect(add('2024-03-31T01:30:00', 1, 'hours')).toBe('2024-03-31T02:30:00');
    expect(add('2024-10-06T01:30:00', 2, 'hours')).toBe('2024-10-06T03:30:00');
    expect(toDate('2024-10-06T02:30:00')).toBe('2024-10-06');
    expect(toTime('2024-10-06T02:30:00')).toBe('02:30:00');
  });
});

describe('ExpressionFunctions', () => {
  it('return a date that they cannot read, with a warning', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    expect([add('soon', 1, 'days'), toDate(null), toTime('x')]).toEqual(['soon', null, 'x']);
    expect(warn).toHaveBeenCalledWith('Date: functions.add - invalid input', 'soon', 1, 'days');
    expect(warn).toHaveBeenCalledWith('Date: functions.toTime - invalid input', 'x');
  });

  it('read numbers, members and claims', () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    expect([toNumbers('3.5 kg'), toNumbers(['1', 'x']), toNumbers('')]).toEqual([[3.5], [1, NaN], undefined]);
    // Members are compared strictly, so the number 1 is not the text '1'.
    expect([some([{ a: 1 }], 'a', 1), some([{ a: 1 }], 'a', '1')]).toEqual([true, false]);
    // Every object inherits 'constructor', but only own members count as claims.
    expect(['site', 'city', 'constructor'].map((type) => getClaimValues({ site: 'A' }, type))).toEqual([
      ['A'],
      null,
      null,
    ]);
  });
});

// 'null' has the form of a path but is a reserved word.
it.each([
  ['_origin', true, false],
  ['company.name', true, false],
  ['città', true, false],
  ['company..name', false, false],
  ['first-name', false, false],
  ['1st', false, false],
  ['null', false, false],
  ['', false, false],
  ['Hello {{ name }}', false, true],
  ['  ', false, false],
])('%j is a path: %s, a template: %s', (text, path, template) => {
  expect([isIdentifierExpression(text), isTemplateExpression(text)]).toEqual([path, template]);
});
