/*
 * Checks the guards for date texts and the readers that turn such texts into instants. The whole
 * suite is handed to `describeInTimeZones`, whose zone name the last test compares with the
 * device's. A table pairs each guard with texts it must accept and texts it must refuse, while the
 * later tests cover patterns and the fallback to ISO 8601.
 */
import { describeInTimeZones } from '../testing/time-zones';
import { DATE_DATA_FORMAT, isDate, isDateTime, isOffsetDateTime, isTime } from '../values/date-texts';
import { getLocalTimeZone, parseFallbackISO, safeParseISO } from './instants';
import { isValidDateFormat } from './wall-clock';

describeInTimeZones('date texts', (timeZone) => {
  // Without this the faked `Date` of one test would leak into those after it.
  afterEach(() => vi.useRealTimers());

  it.each<[string, (value: unknown) => boolean, string[], string[]]>([
    [
      'dates',
      isDate,
      ['2024-01-05', '2024-02-29'],
      ['2024-1-5', '2024-02-30', '2024-01-05 ', '', '2024-01-05T10:00:00'],
    ],
    ['times', isTime, ['00:00:00', '02:30:00'], ['10:30', '24:00:00', '2:30:00']],
    [
      'date-times',
      isDateTime,
      ['2024-03-31T02:30:00', '2024-10-06T02:30:00'],
      ['2024-03-31 02:30:00', '2024-03-31T02:30:00Z'],
    ],
    [
      'offset date-times',
      isOffsetDateTime,
      ['2024-03-01T10:00:00+10:00', '2024-03-31T02:30:00.5+00:00', '2024-03-01T10:00:00.123456789-03:30'],
      [
        '2024-03-01T10:00:00Z',
        '2024-03-01T10:00:00',
        '2024-02-30T10:00:00+10:00',
        '2024-03-01T10:00:00.+10:00',
      ],
    ],
  ])('are valid as %s only when exact and real', (_, guard, valid, invalid) => {
    // Filtering leaves just the offending texts, so a failed check shows which they are.
    expect(valid.filter((value) => !guard(value))).toEqual([]);
    expect(invalid.filter(guard)).toEqual([]);
  });

  it('accept a time that today’s clock skips', () => {
    // On this date Central European clocks jump from 02:00 to 03:00, so 02:30 does not exist
    // there.
    vi.useFakeTimers({ now: new Date('2024-03-31T10:00:00Z'), toFake: ['Date'] });
    expect(isTime('02:30:00')).toBe(true);
  });

  it('are refused, not thrown at, for a pattern that cannot be read', () => {
    expect(isValidDateFormat('2024', 'yyyy n')).toBe(false);
  });

  it('fall back from a pattern to ISO 8601', () => {
    expect(parseFallbackISO('2024-03-01T10:00:00Z', DATE_DATA_FORMAT)).toEqual(
      new Date('2024-03-01T10:00:00Z'),
    );
    // A date without a time means local midnight. Months count from 0, so 2 is March.
    expect(parseFallbackISO('2024-03-01', DATE_DATA_FORMAT)).toEqual(new Date(2024, 2, 1));
    expect(parseFallbackISO('1 March', DATE_DATA_FORMAT)).toBeUndefined();
    // `parseISO` gives an invalid date for 30 February, which `safeParseISO` turns into undefined.
    expect(safeParseISO('2024-02-30')).toBeUndefined();
    expect(getLocalTimeZone()).toBe(timeZone);
  });
});
