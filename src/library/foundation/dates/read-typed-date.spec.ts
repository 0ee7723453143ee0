/*
 * Feeds typed text to the reader and compares it with the stored form, or with undefined where the
 * text has no single meaning or names no real day or time.
 */
import { DataType } from '@sdk';
import { readTypedDate } from './read-typed-date';

// The day comes first, so '3/25/2024' fails for want of a 25th month.
it.each([
  [DataType.Date, '1/2/2024', '2024-02-01'],
  [DataType.Date, ' 05.03.2024 ', '2024-03-05'],
  [DataType.Date, '2024-3-5', '2024-03-05'],
  [DataType.Date, '５／３／２０２４', '2024-03-05'],
  [DataType.Date, '31/2/2024', undefined],
  [DataType.Date, '05/03/24', undefined],
  [DataType.Date, '3/25/2024', undefined],
  [DataType.Date, 'n/a', undefined],
  [DataType.Time, '9:05 pm', '21:05:00'],
  [DataType.Time, '12.05 a.m.', '00:05:00'],
  [DataType.Time, '21:05', '21:05:00'],
  [DataType.Time, '9:05', undefined],
  [DataType.Time, '13:05 pm', undefined],
  [DataType.DateTime, '1/2/2024 9:05 pm', '2024-02-01T21:05:00'],
  [DataType.DateTime, '1.2.2024, 21:05', '2024-02-01T21:05:00'],
  [DataType.DateTime, '2024-02-01T21:05:09', '2024-02-01T21:05:09'],
  [DataType.DateTime, '1/2/2024', undefined],
] as const)('reads as %s "%s": %s', (type, text, stored) => {
  // True stands for a clock of twelve hours, on which a bare '9:05' stays undecided.
  expect(readTypedDate(text, type, true)).toBe(stored);
});

it('takes a time as it stands where the clock has 24 hours', () => {
  expect(readTypedDate('9:05', DataType.Time, false)).toBe('09:05:00');
});
