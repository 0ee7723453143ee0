/*
 * Lists one sample field for each of four date and time types, and a second Date that differs by
 * its month-first format.
 */
import type { Field } from '../../shapes.ts';

export const dates: Field[] = [
  { type: 'Date', identifier: 'date', label: 'Date', width: 'Half' },
  { type: 'Time', identifier: 'time', label: 'Time', width: 'Half', step: 5 },
  { type: 'DateTime', identifier: 'dateTime', label: 'Date and time' },
  { type: 'ZonedDateTime', identifier: 'zonedDateTime', label: 'Date and time in a time zone' },
  { type: 'Date', identifier: 'americanDate', label: 'Date, month first', format: 'MM/dd/yyyy' },
];
