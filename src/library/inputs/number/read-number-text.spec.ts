import { isExact, readNumberText } from './read-number-text';

describe('readNumberText', () => {
  it.each([
    ['3,75', '3.75', '3.75'],
    ['1,500', '1500', '1.500'],
    ['0,500', '0.500', '0.500'],
    ['51.507351', '51.507351', '51.507351'],
    [' −5 ', '-5', '-5'],
    ['1.234,5', '1234.5', '1234.5'],
    ['1,234.5', '1234.5', '1234.5'],
    ['1 234 567,8', '1234567.8', '1234567.8'],
    ['1.234.567', '1234567', '1234567'],
    ['1.2.3', undefined, undefined],
    ['1,23.4', undefined, undefined],
    ['5-10', undefined, undefined],
    ['5 10', undefined, undefined],
    ['2e3', undefined, undefined],
    ['-', undefined, undefined],
  ])('takes "%s" for %s in English, for %s in Italian', (text, english, italian) => {
    expect([readNumberText(text, 'en'), readNumberText(text, 'it')]).toEqual([english, italian]);
  });
});

it.each([
  ['12345678901234567890', false],
  ['123456789012345', true],
  ['0.000000000000000012', true],
  ['1000000000000000000000', true],
])('%s keeps all its digits: %s', (text, is) => expect(isExact(text)).toBe(is));
