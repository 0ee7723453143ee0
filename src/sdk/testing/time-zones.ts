import type {} from '@vitest/browser-playwright';
import { cdp } from 'vitest/browser';

const timeZones = ['UTC', 'Europe/Rome', 'Australia/Sydney'];

/** Runs the same tests on devices that change their clocks on different days, or never. */
export function describeInTimeZones(name: string, tests: (timeZone: string) => void): void {
  describe.each(timeZones)(`${name} in %s`, (timeZone) => {
    beforeAll(() => cdp().send('Emulation.setTimezoneOverride', { timezoneId: timeZone }));
    afterAll(() => cdp().send('Emulation.setTimezoneOverride', { timezoneId: '' }));
    tests(timeZone);
  });
}
