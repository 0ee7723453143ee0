/*
 * Checks that a time on Roman clocks gives one instant, whatever zone the device is in.
 */
import { UTCDate } from '@date-fns/utc';
import { describeInTimeZones } from '../testing/time-zones';
import { wallClockToInstant } from './zones';

describeInTimeZones('A time in Rome is the same instant', () => {
  // The skipped 02:30 counts with the winter offset of one hour, the doubled one with the summer
  // offset of two.
  it.each([
    ['that the clocks skip', '2024-03-31T02:30', '2024-03-31T01:30'],
    ['that they show twice', '2024-10-27T02:30', '2024-10-27T00:30'],
    ['of an hour later', '2024-10-27T03:30', '2024-10-27T02:30'],
  ])('%s', (_, shown, instant) => {
    const found = wallClockToInstant(new UTCDate(`${shown}Z`), 'Europe/Rome');
    expect(found.toISOString()).toBe(`${instant}:00.000Z`);
  });
});
