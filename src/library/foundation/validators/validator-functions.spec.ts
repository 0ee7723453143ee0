/*
 * Feeds validators through real form controls with values they must pass and values they must
 * reject. Passing means null, as Angular expects, and rejection means exactly { message }. The
 * cases for emptiness matter to the others, because the optional rules let such values through
 * unchecked.
 */
import { FormControl } from '@angular/forms';
import { Regexps } from '../regexps';
import { ValidatorFunctions } from './validator-functions';

const {
  compose,
  custom,
  email,
  isEmpty,
  isValidExpression,
  max,
  min,
  minLength,
  maxLength,
  pattern,
  required,
} = ValidatorFunctions;

describe('ValidatorFunctions', () => {
  // Emptiness reaches into nested records, so a place whose lat is null counts as nothing, while
  // 0, false and a space are values.
  it.each([
    [true, null],
    [true, undefined],
    [true, ''],
    [true, {}],
    [true, { city: '', place: { lat: null } }],
    [false, 0],
    [false, false],
    [false, ' '],
    [false, []],
    [false, new Date()],
    [false, new File([], 'plan.pdf')],
  ])('isEmpty is %s for %o', (empty, value) => expect(isEmpty(value)).toBe(empty));

  const parser = { validate: (text: string) => text === 'a + b' };
  it.each([
    ['required', required('bad'), [0, []], [null, { city: '' }]],
    ['pattern', pattern(/^[a-z]$/g, 'bad'), [null, '', 'a', 'b'], [1, 'A']],
    ['pattern of letters', pattern(Regexps.REGEXP_LETTERS_ONLY.source, 'bad'), ['Ab'], ['a1', 5]],
    ['email', email('bad'), ['', 'a@b'], ['a@', '@b']],
    ['expression', isValidExpression(parser, 'bad'), ['', 'a + b'], ['a +', 7]],
    ['min', min(1, 'bad'), ['', 1, '2'], [0, 'x']],
    ['max', max(1, 'bad'), [null, 1, 0], [2, 'x']],
    ['minLength', minLength(3, 'bad'), ['', 1, 'abc', [1, 2, 3]], ['ab', [1, 2]]],
    ['maxLength', maxLength(2, 'bad'), [999, 'ab'], ['abc', [1, 2, 3]]],
  ])('%s tells good values from bad ones', (_, validator, good, bad) => {
    // The order matters for the /g expression: with a shared lastIndex, 'b' would fail right after
    // 'a' had matched.
    for (const value of good) expect(validator(new FormControl(value))).toBeNull();
    for (const value of bad) expect(validator(new FormControl(value))).toEqual({ message: 'bad' });
  });

  it('composes validators, the last message winning', () => {
    const control = new FormControl('x');
    // Fails exactly when it is given the control itself as its second argument.
    const sameControl = vi.fn((_value, given) => given !== control);
    const all = compose([required('first'), custom(sameControl, 'second'), custom(() => false, 'third')]);
    // The errors are merged under the one key message, so 'third' overwrites 'second'; required
    // adds none, as 'x' is not empty.
    expect(all?.(control)).toEqual({ message: 'third' });
    expect(sameControl).toHaveBeenCalledWith('x', control);
    expect(compose([])).toBeNull();
  });
});
