/*
 * Switches the global language of the date functions, then displays one stored date-time in it,
 * while the half-day stays AM or PM. The code 'xx' has no locale of its own and comes out in
 * English.
 */
import { DataType } from '@sdk';
import { DateConverter } from './date-converter';
import { writeDatesIn } from './date-language';
import { LONG_DATE_TIME_DISPLAY_FORMAT } from './date-patterns';

// The language outlives a case, so English is put back.
afterEach(() => writeDatesIn('en'));

it.each([
  ['it', 'ven 31 gen, 2020, 9:05 PM'],
  ['ru', 'птн 31 янв., 2020, 9:05 PM'],
  ['pt-BR', 'sexta 31 jan, 2020, 9:05 PM'],
  ['en', 'Fri 31 Jan, 2020, 9:05 PM'],
  ['xx', 'Fri 31 Jan, 2020, 9:05 PM'],
])('writes dates in %s, and reads times as they are typed everywhere', async (language, text) => {
  await writeDatesIn(language);
  const dateTime = new DateConverter(DataType.DateTime, LONG_DATE_TIME_DISPLAY_FORMAT);
  expect(dateTime.fromModelToDisplay('2020-01-31T21:05:00')).toBe(text);
  expect(new DateConverter(DataType.Time).fromInputToModel('9:05 PM')).toBe('21:05:00');
});
