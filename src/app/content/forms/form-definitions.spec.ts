import { TestBed } from '@angular/core/testing';
import { ErrorType } from '@sdk';
import { OwnPlatform } from '../testing/own-platform';
import { signInAs, startContent } from '../testing/signed-in';
import { FormDefinitions } from './form-definitions';

let platform: OwnPlatform;

const forms = () => TestBed.inject(FormDefinitions);

beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  await startContent(platform);
});

it('gives the definition that a record was made with, or the latest where records follow it', async () => {
  expect(await forms().get('site-inspection')).toMatchObject({ version: 2 });
  expect(await forms().get('site-inspection', 1)).toMatchObject({ version: 1 });
  await platform.publish({ buckets: [{ identifier: 'inspections', hasRollingVersion: true }] });
  expect(await forms().get('site-inspection', 1)).toMatchObject({ version: 2 });
  expect(console.warn).toHaveBeenCalledWith(expect.stringContaining('version 1 instead of 2'));
});

it('refuses a form that the user may not see', async () => {
  await signInAs('visitor');
  await expect(forms().get('site-inspection')).rejects.toMatchObject({ type: ErrorType.Forbidden });
});
