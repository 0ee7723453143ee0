/*
 * Runs typed texts through `readNumberText` under three sets of rules at once, so each expected
 * triple stands in the order of `english`, `abroad` and `italian`. The first table uses these
 * rules bare; the later ones add limits for costs, units, whole numbers and coordinates through
 * the second argument of `read`.
 */
import { NumberRules, readNumberText } from './read-number-text';

const english = { point: '.', isEnglish: true };
/** The application in English, on a German phone. */
const abroad = { point: '.', isEnglish: false };
const italian = { point: ',', isEnglish: false };
/**
 * Two decimals or fewer change how a lone mark is judged: it parts thousands if it is not the
 * language's `point`.
 */
const money = { decimals: 2, isPositive: true };

const read = (text: string, more: Partial<NumberRules> = {}) =>
  [english, abroad, italian].map((rules) => readNumberText(text, { ...rules, ...more }));
const no = undefined;

describe('a number reads in English, on a German phone and in Italian', () => {
  // `3,250` is 3250 only where `isEnglish` holds, while `0,500` stays a decimal, as no group of
  // thousands starts with a zero. `1.2.3` fails the grouping and keeps two points, which the final
  // pattern refuses. The last text has 16 digits, one more than is exact.
  it.each([
    ['1,5', ['1.5', '1.5', '1.5']],
    ['3.250', ['3.250', '3.250', '3.250']],
    ['3,250', ['3250', '3.250', '3.250']],
    ['0,500', ['0.500', '0.500', '0.500']],
    ['1.234,5', ['1234.5', '1234.5', '1234.5']],
    ['1,234.5', ['1234.5', '1234.5', '1234.5']],
    ['1,500,000', ['1500000', '1500000', '1500000']],
    ['1 234 567,8', ['1234567.8', '1234567.8', '1234567.8']],
    [' −5 ', ['-5', '-5', '-5']],
    ['+5', ['5', '5', '5']],
    [',5', ['0.5', '0.5', '0.5']],
    ['007', ['7', '7', '7']],
    ['－１２．５', ['-12.5', '-12.5', '-12.5']],
    ['123456789012345', ['123456789012345', '123456789012345', '123456789012345']],
    ...[
      '1.2.3',
      '1,23.4',
      '12,34,567',
      '5-10',
      '5 10',
      '2e3',
      '12 kg',
      '€12',
      '+-5',
      '-',
      '.',
      '1234567890123456',
    ].map((text): [string, undefined[]] => [text, [no, no, no]]),
  ])('"%s" as %s', (text, numbers) => expect(read(text)).toEqual(numbers));

  // `1.200` has a surplus zero, harmless but for its three decimals, which could be thousands:
  // refused where the point is a dot, 1200 in Italian. `12.3400` has four decimals, so its zeros
  // pass.
  it.each([
    ['1,200.00', ['1200.00', '1200.00', '1200.00']],
    ['1.200', [no, no, '1200']],
    ['3,250', ['3250', '3250', no]],
    ['12.345', [no, no, '12345']],
    ['0.005', [no, no, no]],
    ['12.3400', ['12.3400', '12.3400', '12.3400']],
    ['-5', [no, no, no]],
  ])('as a cost "%s" as %s', (text, numbers) => expect(read(text, money)).toEqual(numbers));

  // A unit becomes a blank: at the end it is trimmed, but `12 50` matches no number.
  it.each([
    ['€1,234.50', '1234.50'],
    ['1.234,50 €', '1234.50'],
    ['12.50 EUR', '12.50'],
    ['1\u00a0234,50\u00a0€', '1234.50'],
    ['12€50', no],
    ['$12', no],
  ])('as a cost in euros "%s" as %s', (text, number) =>
    expect(read(text, { ...money, units: ['EUR', '€'] })).toEqual([number, number, number]),
  );

  it.each([
    ['2.5', no],
    ['2.0', '2.0'],
    ['1 200', '1200'],
  ])('as a whole number "%s" as %s', (text, number) =>
    expect(read(text, { decimals: 0 })).toEqual([number, number, number]),
  );

  // Thousands are never removed here, so a blank or a second mark refuses the text. Decimals after
  // the sixth are cut off instead of refused.
  it.each([
    ['151,207', '151.207'],
    ['-33.86881234567890', '-33.868812'],
    ['51 507', no],
    ['1.234,5', no],
  ])('as a coordinate "%s" as %s', (text, number) =>
    expect(read(text, { decimals: 6, isCoordinate: true })).toEqual([number, number, number]),
  );
});
