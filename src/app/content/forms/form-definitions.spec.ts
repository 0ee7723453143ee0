/*
 * Asks a running platform for forms, to see which version FormDefinitions gives and what makes it
 * ask again. The tests publish a change first and then compare the answer that is still kept with
 * the one that comes after a record, a refusal or the forgetting of recent answers.
 */
import { TestBed } from '@angular/core/testing';
import { RecentAnswers } from '@app/core/recent-answers';
import { ErrorType, FormData, PublishedContent } from '@sdk';
import { Records } from '../records/records';
import { OwnPlatform } from '../testing/own-platform';
import { signInAs, startContent } from '../testing/signed-in';
import { VeldraContent } from '../veldra-content';
import { FormDefinitions } from './form-definitions';

let platform: OwnPlatform;

const forms = () => TestBed.inject(FormDefinitions);

// One platform serves all tests here, while the content is started anew before each.
beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  // An alias: whoever injects PublishedContent gets the same instance as with VeldraContent.
  await startContent(platform, [{ provide: PublishedContent, useExisting: VeldraContent }]);
});

it('gives the definition that a record was made with, or the latest where records follow it', async () => {
  expect(await forms().get('site-inspection')).toMatchObject({ version: 2 });
  expect(await forms().get('site-inspection', 1)).toMatchObject({ version: 1 });
  await platform.publish({ buckets: [{ identifier: 'inspections', hasRollingVersion: true }] });
  // Answers from before the change are dropped, so that the next call sees the bucket with its
  // rolling version and gives 2 where 1 was asked for.
  TestBed.inject(RecentAnswers).forget();
  expect(await forms().get('site-inspection', 1)).toMatchObject({ version: 2 });
  expect(console.warn).toHaveBeenCalledWith(expect.stringContaining('version 1 instead of 2'));
});

it('asks again for a kept form when a record or a refusal shows that there is a later version', async () => {
  const rolling = { buckets: [{ identifier: 'inspections', hasRollingVersion: true }] };
  await platform.publish(rolling);
  const latest = await forms().get('site-inspection');
  // The earlier form is published along with the new one, so both versions can be had.
  const publish = (version: number) =>
    platform.publish({ forms: [latest._original, { ...latest._original, version }] });
  const record = { _definitionIdentifier: 'site-inspection', _definitionVersion: 3 } as FormData;
  await publish(3);
  // Version 3 is out, but the kept answer still says 2. Only the record, which names 3, shows that
  // this is too old.
  expect(await forms().get('site-inspection')).toMatchObject({ version: 2 });
  expect(await forms().getFor(record)).toMatchObject({ version: 3 });
  await publish(4);
  // Version 4 changes nothing for a record that was made with 3.
  expect(await forms().getFor(record, true)).toMatchObject({ version: 3 });

  const records = TestBed.inject(Records).of('inspections');
  // The platform answers with status 400 just while the record is saved. This refusal is what
  // makes the next call bring version 4.
  await platform.failWhile('form-data', { status: 400 }, () =>
    records.save({ id: crypto.randomUUID() }, latest),
  );
  expect(await forms().get('site-inspection')).toMatchObject({ version: 4 });
});

it('refuses a form that the user may not see', async () => {
  // Signs in as somebody else before the form is asked for; the refusal arrives as a rejected
  // promise and not as an empty result.
  await signInAs('visitor');
  await expect(forms().get('site-inspection')).rejects.toMatchObject({ type: ErrorType.Forbidden });
});
