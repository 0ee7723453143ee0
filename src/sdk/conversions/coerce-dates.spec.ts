/*
 * Checks the coercions to dates and times through coerceDataToTarget, with the whole suite
 * repeated for several device time zones. Wall-clock texts must come out alike in each zone, also
 * at hours that the zone skips. Instants must follow the device's clock, and zoned date-times must
 * keep their instant and the name of their zone.
 */
import { describeInTimeZones } from '../testing/time-zones';
import { DataType } from '../values/data-type';
import { coerceDataToTarget } from './coerce-data-to-target';

// Rome skips 02:00 to 03:00 on 31 March 2024, Sydney on 6 October.
describeInTimeZones('coercion of dates', (timeZone) => {
  const coerce = (type: DataType, value: unknown) => coerceDataToTarget(value, { type });
  // Picks the expected value for the zone of the current run.
  const here = <T>(utc: T, rome: T, sydney: T) =>
    ({ UTC: utc, 'Europe/Rome': rome, 'Australia/Sydney': sydney })[timeZone];

  // Puts the real clock back even when a test with a faked one fails halfway.
  afterEach(() => vi.useRealTimers());

  // These results hold in each zone. 02:30 on 31 March does not exist in Rome, nor on 6 October in
  // Sydney, yet it must not move to 03:30.
  it.each<[DataType, unknown, string | null]>([
    [DataType.Date, '2024-1-5', '2024-01-05'],
    [DataType.Date, ' 2024-03-31T02:30:00 ', '2024-03-31'],
    [DataType.Date, '05/01/2024', null],
    [DataType.Date, 20240105, null],
    [DataType.DateTime, '2024-03-01 10:00', '2024-03-01T10:00:00'],
    [DataType.DateTime, '2024-03-31 02:30', '2024-03-31T02:30:00'],
    [DataType.DateTime, '2024-10-06T2:30:00', '2024-10-06T02:30:00'],
    [DataType.Time, '10:30', null],
    [DataType.OffsetDateTime, 'soon', null],
  ])('to %s from %j gives %j', (type, value, result) => {
    expect(coerce(type, value)).toBe(result);
  });

  // A time has no day of its own. Were it read as a time of the current day, 02:30 could shift on
  // the days faked here; 00:30 UTC on 6 October is already 11:30 in Sydney.
  it('keeps a time on the days when the clocks change', () => {
    for (const day of ['2024-03-31T10:00:00Z', '2024-10-06T00:30:00Z', '2024-10-27T10:00:00Z']) {
      vi.useFakeTimers({ now: new Date(day), toFake: ['Date'] });
      expect(coerce(DataType.Time, '2:30:00')).toBe('02:30:00');
    }
  });

  // On 1 March Sydney is 11 hours ahead, so 20:00 UTC is 07:00 there on the next day, and the date
  // changes as well.
  it('shows an instant as the device’s clock does', () => {
    const instant = '2024-03-01T20:00:00Z';
    expect(coerce(DataType.Date, instant)).toBe(here('2024-03-01', '2024-03-01', '2024-03-02'));
    expect(coerce(DataType.Time, instant)).toBe(here('20:00:00', '21:00:00', '07:00:00'));
    expect(coerce(DataType.OffsetDateTime, instant)).toBe(
      here('2024-03-01T20:00:00.000+00:00', '2024-03-01T21:00:00.000+01:00', '2024-03-02T07:00:00.000+11:00'),
    );
  });

  it('keeps the instant of a zoned date-time, however often it is copied', () => {
    const stored = { value: '2024-03-31T02:30:00.000+00:00', tz: 'America/New_York' };
    expect(coerce(DataType.ZonedDateTime, stored)).toEqual(stored);
    // 12:30:00.5 at +10:00 is 02:30:00.500 UTC. Coercing that result again must change nothing,
    // though its offset is not that of Tokyo.
    const once = coerce(DataType.ZonedDateTime, { value: '2024-03-31T12:30:00.5+10:00', tz: 'Asia/Tokyo' });
    expect(once).toEqual({ value: '2024-03-31T02:30:00.500+00:00', tz: 'Asia/Tokyo' });
    expect(coerce(DataType.ZonedDateTime, once)).toEqual(once);
  });

  // Tokyo is 9 hours ahead, so 02:30 there is 17:30 UTC on the day before.
  it('reads a zoned date-time without an offset on the clock of its zone', () => {
    expect(coerce(DataType.ZonedDateTime, { value: '2024-03-31T02:30:00', tz: 'Asia/Tokyo' })).toEqual({
      value: '2024-03-30T17:30:00.000+00:00',
      tz: 'Asia/Tokyo',
    });
    // A bare text takes the zone of the device: 10:00 in Sydney is 23:00 UTC on 29 February, 2024
    // being a leap year.
    expect(coerce(DataType.ZonedDateTime, '2024-03-01T10:00:00')).toEqual({
      value: here(
        '2024-03-01T10:00:00.000+00:00',
        '2024-03-01T09:00:00.000+00:00',
        '2024-02-29T23:00:00.000+00:00',
      ),
      tz: timeZone,
    });
    expect(coerce(DataType.ZonedDateTime, { value: '2024-03-01T10:00:00', tz: '' })).toBeNull();
    expect(coerce(DataType.ZonedDateTime, { value: '2024-03-01T10:00:00', tz: 'Nowhere' })).toBeNull();
  });
});
