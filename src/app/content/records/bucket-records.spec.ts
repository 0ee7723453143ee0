/*
 * Checks that a user without the right to a bucket gets a forbidden error, and that counting asks
 * for the right only where the platform counts.
 */
import { TestBed } from '@angular/core/testing';
import { Config } from '@app/core/config/app-config';
import { ErrorType, TenantSettings } from '@sdk';
import { OwnPlatform } from '../testing/own-platform';
import { signInAs, startContent } from '../testing/signed-in';
import { Records } from './records';

it('refuses what the user may not see', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  await startContent(await OwnPlatform.start());
  await signInAs('visitor');
  const records = TestBed.inject(Records).of('inspections');
  const forbidden = { type: ErrorType.Forbidden };
  // `get` and `query` throw at once instead of returning a rejected promise, hence the wrapping
  // functions.
  expect(() => records.get('1')).toThrow(expect.objectContaining(forbidden));
  expect(() => records.query()).toThrow(expect.objectContaining(forbidden));
  expect(await records.count()).toBeUndefined();
  // Only with this feature does `count` reach its permission check.
  TestBed.inject(Config).korvane.tenantSettings = {
    features: { indexing: true },
  } as unknown as TenantSettings;
  await expect(records.count()).rejects.toMatchObject(forbidden);
});
