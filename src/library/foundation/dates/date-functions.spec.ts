/*
 * Checks which patterns are chosen for each type, and how texts of dates convert between stored,
 * shown and typed. The second block gets a time zone from describeInTimeZones and expects the same
 * wall-clock results in each, except where an offset or the current time is involved. Tests that
 * depend on now fake only Date, and the real timers return after each test.
 */
import { DATE_DATA_FORMAT, DATE_TIME_DATA_FORMAT, DataType, TIME_DATA_FORMAT } from '@sdk';
import { describeInTimeZones } from '../testing/time-zones';
import { DateConverter } from './date-converter';
import { DateFunctions } from './date-functions';
import { DATE_TIME_MILLIS_FORMAT, DATE_TIME_MILLIS_OFFSET_FORMAT } from './date-patterns';
import { instantToWallClock, wallClockToInstant } from './zones';

/**
 * Date is renamed so that it doesn't hide the global Date, which the tests below construct.
 */
const { Date: DateType, Time, DateTime, OffsetDateTime } = DataType;

describe('DateFunctions', () => {
  // The columns are the type, the designer's pattern, the display pattern and the input pattern.
  // The input ignores the designer's layout and takes over only the clock: "hh:MM A" is typed as
  // "h:mm a", "HH:MM" as "HH:mm".
  it.each([
    [DateType, 'DD/MM/YYYY', 'dd/MM/yyyy', 'dd/MM/yyyy'],
    [DateType, "d 'de' MMMM", "d 'de' MMMM", 'dd/MM/yyyy'],
    [Time, 'hh:MM A', 'hh:mm a', 'h:mm a'],
    [Time, 'HH:MM', 'HH:mm', 'HH:mm'],
    [DateTime, 'dd/MM/yyyy HH:mm', 'dd/MM/yyyy HH:mm', 'dd/MM/yyyy HH:mm'],
    [DateTime, 'dd/MM/yyyy', 'dd/MM/yyyy', 'dd/MM/yyyy HH:mm'],
    [DateTime, "yyyy-MM-dd'T'HH:mm", "yyyy-MM-dd'T'HH:mm", 'dd/MM/yyyy HH:mm'],
    [OffsetDateTime, "d MMM 'alle' HH:mm", "d MMM 'alle' HH:mm", 'dd/MM/yyyy HH:mm'],
    [OffsetDateTime, undefined, 'dd/MM/yyyy h:mm a', 'dd/MM/yyyy h:mm a'],
  ])('reads the %s pattern %j', (type, format, display, input) => {
    expect(DateFunctions.displayFormatByType(type, format)).toBe(display);
    expect(DateFunctions.inputFormatByType(type, format)).toBe(input);
  });

  // These patterns are turned down in favour of the default for the type. "h:mm", for example,
  // cannot tell morning from afternoon.
  it.each([
    [DateType, 'DD mm YYYY', 'dd/MM/yyyy'],
    [DateType, 'dd/MM/yyyy n', 'dd/MM/yyyy'],
    [Time, 'HH:mm a', 'h:mm a'],
    [Time, 'h:mm', 'h:mm a'],
    [Time, 'mm:ss', 'h:mm a'],
    [DateTime, 'HH:mm dd/MM/yyyy', 'dd/MM/yyyy h:mm a'],
  ])('falls back from the %s pattern %j with a warning', (type, format, display) => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    expect(DateFunctions.displayFormatByType(type, format)).toBe(display);
    // The first letter is left out so that "Fallback" and "fallback" both match.
    expect(warn).toHaveBeenCalledWith(expect.stringContaining(`allback to`));
  });

  it('converts between durations and seconds', () => {
    // A week has 604800 seconds, and the minute adds 60.
    expect(DateFunctions.durationToSeconds({ weeks: 1, minutes: 1 })).toBe(604860);
    // The sum is a year of 365.2425 days, a twelfth of such a year, and 86400 + 3600 + 60 + 1
    // seconds for one each of day, hour, minute and second.
    expect(DateFunctions.secondsToDuration(31556952 + 2629746 + 90061)).toEqual({
      years: 1,
      months: 1,
      weeks: 0,
      days: 1,
      hours: 1,
      minutes: 1,
      seconds: 1,
    });
    // A missing duration and a negative number of seconds both give undefined.
    expect([DateFunctions.durationToSeconds(), DateFunctions.secondsToDuration(-1)]).toEqual([
      undefined,
      undefined,
    ]);
  });
});

// In Rome the clocks change on 31 March and 27 October 2024, in Sydney on 6 October and 7 April.
describeInTimeZones('a date', (timeZone) => {
  afterEach(() => vi.useRealTimers());

  it('is recognised by its data pattern, also in an hour that the device skips', () => {
    // The texts without a pattern are a day that doesn't exist, a date without leading zeros, a
    // time without seconds and an empty text.
    const formats = {
      '2024-03-31': DATE_DATA_FORMAT,
      '2024-03-31T02:30:00': DATE_TIME_DATA_FORMAT,
      '2024-10-06T02:30:00.250': DATE_TIME_MILLIS_FORMAT,
      '02:30:00': TIME_DATA_FORMAT,
      '2024-02-30': undefined,
      '2024-3-1': undefined,
      '10:30': undefined,
      '': undefined,
    };
    expect(Object.keys(formats).map(DateFunctions.getFormat)).toEqual(Object.values(formats));
  });

  it('with an offset is recognised when the offset is the device’s own', () => {
    const texts = {
      '2024-01-15T10:00:00.000+00:00': 'UTC',
      '2024-01-15T10:00:00.000Z': 'UTC',
      '2024-01-15T10:00:00.000+01:00': 'Europe/Rome',
      '2024-01-15T10:00:00.000+11:00': 'Australia/Sydney',
    };
    for (const [text, zone] of Object.entries(texts)) {
      const isOwn = zone === timeZone;
      // The text is written again with the device's offset and compared, so it passes only in its
      // own zone: in January +01:00 in Rome and +11:00 in Sydney.
      expect(DateFunctions.getFormat(text)).toBe(isOwn ? DATE_TIME_MILLIS_OFFSET_FORMAT : undefined);
      // The stored pattern of a DateTime has no offset, so reading this text depends on getFormat.
      // A foreign offset therefore gives undefined instead of a shifted time.
      const local = new DateConverter(DateTime).normalizeModelValue(text);
      expect(local).toBe(isOwn ? '2024-01-15T10:00:00' : undefined);
    }
  });

  it('is stamped in UTC, and read back as the same instant', () => {
    // Forty-eight hours from each of these days run across a clock change in Rome or Sydney,
    // including the hour that occurs twice in autumn.
    for (let hour = 0; hour < 48; hour++) {
      for (const day of ['2024-03-30', '2024-04-06', '2024-10-05', '2024-10-26']) {
        const instant = new Date(+new Date(`${day}T00:30:00Z`) + hour * 3600_000);
        const stamp = DateFunctions.getUTCTimestamp(instant);
        expect(stamp).toBe(instant.toISOString().replace('Z', '+00:00'));
        expect(DateFunctions.parseFallbackISO(stamp, DATE_TIME_MILLIS_OFFSET_FORMAT)).toEqual(instant);
      }
    }
  });

  it('converts between what is stored, shown and typed', () => {
    // This instant falls on 31 March in all three zones: 01:30 in UTC, 03:30 in Rome and 12:30 in
    // Sydney. The date that a bare time gets below is therefore the same everywhere.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-31T01:30:00Z') });
    const date = new DateConverter(DateType);
    expect(date.fromModelToDisplay('2024-03-01')).toBe('01/03/2024');
    expect(date.fromInputToModel('01/03/2024')).toBe('2024-03-01');
    // The parser would accept single digits, but written back the text is "01/03/2024", which
    // differs.
    expect(date.fromInputToModel('1/3/2024')).toBeUndefined();
    // A text that is already in the stored pattern passes, though the display pattern was
    // expected.
    expect(date.fromDisplayToModel('2024-03-01')).toBe('2024-03-01');
    expect(date.placeholderFormat).toBe('DD/MM/YYYY');

    const time = new DateConverter(Time);
    expect(time.fromModelToDisplay('13:05:00')).toBe('1:05 PM');
    expect(time.fromInputToModel('2:30 AM')).toBe('02:30:00');
    // The half of the day is written in capitals, so "am" fails the same comparison.
    expect(time.fromInputToModel('2:30 am')).toBeUndefined();

    const dateTime = new DateConverter(DateTime, 'EEE d MMM, yyyy');
    expect(dateTime.fromModelToDisplay('2024-03-31T02:30:00')).toBe('Sun 31 Mar, 2024');
    // The display pattern has no "a", so typing uses 24 hours. Sydney skips 02:30 on this day, and
    // still it must come through unchanged.
    expect(dateTime.fromModelToInput('2024-10-06T02:30:00')).toBe('06/10/2024 02:30');
    expect(dateTime.fromInputToModel('06/10/2024 02:30')).toBe('2024-10-06T02:30:00');
    expect(dateTime.normalizeModelValue('2024-03-31T02:30:00.999')).toBe('2024-03-31T02:30:00');
    // A bare time takes its date from the faked now.
    expect(dateTime.normalizeModelValue('02:30:00')).toBe('2024-03-31T02:30:00');
    expect(dateTime.normalizeModelValue('tomorrow')).toBeUndefined();
  });

  it('has the device’s clock time as now, without seconds', () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-06-01T10:20:59Z') });
    // On 1 June Rome is two hours ahead of UTC and Sydney ten. The 59 seconds are cut off, not
    // rounded up to 10:21.
    const clocks: Record<string, string> = { UTC: '10', 'Europe/Rome': '12', 'Australia/Sydney': '20' };
    expect(DateFunctions.getDateTimeFormattedNow()).toBe(`2024-06-01T${clocks[timeZone]}:20:00`);
  });

  it('goes from an instant to the clocks of a zone and back', () => {
    const instant = new Date('2024-03-30T14:30:00Z');
    const sydney = instantToWallClock(instant, 'Australia/Sydney');
    // The result carries Sydney's clock time in its UTC fields: 14:30 plus eleven hours is 01:30
    // on the next day. It is no longer the original instant.
    expect(sydney.toISOString()).toBe('2024-03-31T01:30:00.000Z');
    expect(wallClockToInstant(sydney, 'Australia/Sydney')).toEqual(instant);
    // Without a zone both functions use the device's own, so the pair must cancel out there too.
    expect(wallClockToInstant(instantToWallClock(instant))).toEqual(instant);
  });
});
