/*
 * Drives a `RecordLife` against the real queue and a test platform, and checks where the answers
 * end up: on the screen, in the queue or on the platform. Tests open a record with `start` or
 * `startQueued`, save, and where others' answers were met, `settle` the conflict. The platform is
 * started once and shared, while content, form definition and `life` are set up before each test.
 * Rivals are played by writing to the queue directly, past `life`, and refusals by making requests
 * fail for as long as a callback runs.
 */
import { TestBed } from '@angular/core/testing';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { FormData } from '@sdk';
import { OfflineFormStatus } from '../../queue/offline-form-info';
import { OfflineQueue } from '../../queue/offline-queue';
import { FormSaveResult } from '../../records/form-save-result';
import { Records } from '../../records/records';
import { closing, createIncident } from '../../testing/incidents';
import { OwnPlatform } from '../../testing/own-platform';
import { signInAs, startContent } from '../../testing/signed-in';
import { ConflictAnswer } from '../conflict-modal/conflict-modal';
import { FormDefinitions } from '../form-definitions';
import { RecordLife } from './record-life';

const { Conflict, Queued, Succeed } = FormSaveResult;

let platform: OwnPlatform;
let definition: RuntimeDefinition;
let life: RecordLife;

const queue = () => TestBed.inject(OfflineQueue);
const incidents = () => TestBed.inject(Records).of('incidents');
/**
 * The order of the spreads matters: the closing step overrides the state of the record, and
 * `measures` comes last as the mark by which tests tell versions apart.
 */
const close = (record: FormData, measures: string) => ({ ...record, ...closing, measures });

beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  // `RecordLife` is not provided by itself, so it has to be handed over here before it can be
  // injected.
  await startContent(platform, [RecordLife]);
  definition = await TestBed.inject(FormDefinitions).get('incident-report');
  life = TestBed.inject(RecordLife);
});

/** A reported incident, as the platform holds it. */
async function report(): Promise<FormData> {
  // Goes through the queue and its upload, so the result carries the revision without which
  // `start` would take the record for a new one.
  const { id } = createIncident();
  await queue().save(createIncident({ id }), definition);
  return (await queue().upload(id))!;
}

it('begins with a new submission, and knows it as the platform has stored it', async () => {
  const saved = vi.fn();
  life.saved.subscribe(saved);
  // Without a stored record there is no `_rev`, which is what makes `isNew` true.
  life.start(definition);
  const { id } = life.record()!;
  expect([life.isNew(), life.isDisabled()]).toEqual([true, false]);
  expect(await life.save(createIncident({ id }))).toMatchObject({ result: Succeed, data: { id } });
  expect(saved).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id, _state: 'Reported' }));
});

describe('when the record was changed in the queue since the user has opened it', () => {
  let id: string;

  /** Without a network; the platform still has the record as it was. */
  beforeEach(async () => {
    const stored = await report();
    id = stored.id!;
    life.start(definition, stored);
    // The queue now differs from the origin that `start` has kept, so the save below meets
    // "Theirs" and stores nothing.
    await queue().save(close(stored, 'Theirs'), definition);
    const onStored = vi.fn();
    expect(await life.save(close(stored, 'Mine'), onStored)).toEqual({ result: Conflict });
    expect(onStored).not.toHaveBeenCalled();
  });

  // The columns are the answer, then what the queue holds, then what the screen shows. "Save"
  // writes "Mine" to the queue but leaves the screen alone; only "Discard" loads the record anew,
  // from the queue.
  it.each<[ConflictAnswer, string, string]>([
    ['Save', 'Mine', 'Nailed'],
    ['Discard', 'Theirs', 'Theirs'],
    ['Close', 'Theirs', 'Nailed'],
  ])('the answer "%s" leaves %s there', async (answer, waiting, shown) => {
    // Stands for typing after the conflict: "Nailed" survives unless `settle` replaces the record.
    life.record.update((record) => ({ ...record, measures: 'Nailed' }));
    await life.settle(answer);
    expect(life.hasConflict).toBe(false);
    expect(await queue().getData(id)).toMatchObject({ measures: waiting });
    expect(life.record()).toMatchObject({ measures: shown });
    // No answer sends anything: even "Save" writes to the queue alone here.
    expect(await platform.getIncident(id)).toMatchObject({ _state: 'Reported' });
  });

  it('what has come there while the user was asked is asked about too', async () => {
    // `settle` takes "Theirs" as the new origin, as that is what the user was asked about. "Last"
    // differs from it, so the save conflicts again instead of overwriting it.
    await queue().save(close({ id }, 'Last'), definition);
    await life.settle('Save');
    expect(life.hasConflict).toBe(true);
    expect(await queue().getData(id)).toMatchObject({ measures: 'Last' });
  });
});

it('tells lists what somebody else has made of the record on the platform', async () => {
  const stored = await report();
  life.start(definition, stored);
  await queue().save(close(stored, 'Theirs'), definition);
  await queue().upload(stored.id!);
  // Subscribed only now, because `start` itself announces the opened record through `found`.
  const found = vi.fn();
  life.found.subscribe(found);
  expect(await life.save(close(stored, 'Mine'))).toEqual({ result: Conflict });
  await life.settle('Save');
  // The record is fetched without the save waiting for it, hence the polling.
  await expect.poll(() => found.mock.calls).toEqual([[expect.objectContaining({ measures: 'Theirs' })]]);
});

// The second attempt must not conflict with the first one's entry in the queue: what was stored
// becomes the origin of the next save.
it('may correct what the platform has refused as often as it takes', async () => {
  const stored = await report();
  life.start(definition, stored);
  await platform.failWhile('form-data/incidents', { status: 413 }, async () => {
    for (const measures of ['Too long', 'Still too long']) {
      expect(await life.save(close(stored, measures))).toMatchObject({
        result: Queued,
        refusal: { code: 413 },
      });
    }
  });
  expect(await life.save(close(stored, 'Short'))).toMatchObject({ result: Succeed });
});

it.each([
  ['nothing', undefined],
  ['what waited there before', 'Waiting'],
])('leaves %s in the queue of what was refused and given up', async (_, measures) => {
  const stored = await report();
  const waiting = measures && close(stored, measures);
  if (waiting) await queue().save(waiting, definition);
  // The third argument is the origin: with "Waiting" in the queue, the save would otherwise meet
  // it as a conflict.
  life.start(definition, stored, waiting || stored);
  await platform.failWhile('form-data/incidents', { status: 413 }, () =>
    life.save(close(stored, 'Too long')),
  );
  expect(await queue().getData(stored.id!)).toMatchObject({ measures: 'Too long' });
  // A form that reports no edits only takes back "typed"; refused answers still count as unsaved.
  life.edit(false);
  expect(life.isUnsaved).toBe(true);
  // Opening another record gives up the refused one. The withdrawal was prepared before the save,
  // so it can restore "Waiting" or leave nothing, and it is not awaited.
  life.start(definition);
  await expect.poll(async () => (await queue().getData(stored.id!))?.['measures']).toBe(measures);
});

it('takes what was refused out of the queue of its user, whoever has signed in since', async () => {
  const stored = await report();
  life.start(definition, stored);
  await platform.failWhile('form-data/incidents', { status: 413 }, () =>
    life.save(close(stored, 'Too long')),
  );
  await signInAs('inspector');
  life.giveUp();
  await signInAs('admin');
  await expect.poll(() => queue().getData(stored.id!)).toBeUndefined();
});

it('keeps what is refused while the user is in the next form already', async () => {
  const stored = await report();
  life.start(definition, stored);
  // The next form opens as soon as the answers are stored, before the refusal arrives. The refusal
  // then concerns a record no longer shown, so it is not marked as refused, and the later `start`
  // withdraws nothing.
  await platform.failWhile('form-data/incidents', { status: 413 }, () =>
    life.save(close(stored, 'Too long'), () => life.start(definition)),
  );
  life.start(definition);
  expect(await queue().getData(stored.id!)).toMatchObject({ measures: 'Too long' });
});

it.each<[ConflictAnswer, object | undefined]>([
  ['Save', { measures: 'Mine' }],
  ['Discard', undefined],
])('the answer "%s" to a deletion elsewhere leaves %j on the device', async (answer, kept) => {
  const stored = await report();
  life.start(definition, stored);
  // A 404 counts as a deletion only for a record that has a revision; for others it would be an
  // ordinary refusal.
  const fault = { status: 404, body: { message: `There is no document ${stored.id}` } };
  await platform.failWhile('form-data/incidents', fault, async () => {
    expect(await life.save(close(stored, 'Mine'))).toEqual({ result: Conflict });
    expect(life.conflictKind).toBe('gone');
    await life.settle(answer);
  });
  const entry = await queue().find(stored.id!);
  // For "Discard", `kept` is undefined, and so is the expected status: the entry has to be gone
  // altogether.
  expect(entry?.status).toBe(kept && OfflineFormStatus.Conflicted);
  expect(entry?.data).toEqual(kept && expect.objectContaining(kept));
});

it('leaves in the queue what was opened from there', async () => {
  const incident = createIncident();
  await queue().save(incident, definition);
  await life.startQueued(incident.id);
  // The queue is the home of a record opened from there, so saving ends as `Queued` though the
  // platform could be reached.
  expect(await life.save({ ...incident, title: 'Plank' })).toEqual({ result: Queued });
  expect(await queue().getData(incident.id)).toMatchObject({ title: 'Plank' });
  expect(await platform.getIncident(incident.id)).toBeUndefined();

  await queue().save(incident, definition, { status: OfflineFormStatus.Conflicted });
  await life.startQueued(incident.id);
  expect(life.isDisabled()).toBe(true);
});

it('follows the form where its records do', async () => {
  const stored = await report();
  life.start({ ...definition, hasRollingVersion: true }, stored);
  const theirs = await incidents().get(stored.id!);
  await queue().save(close(theirs, 'Theirs'), definition);
  await queue().upload(stored.id!);
  expect(await life.save(close(stored, 'Mine'))).toEqual({ result: Conflict });
  // Published after the record was opened, so version 9 can only come from the reload that
  // "Discard" causes, which looks up the form again for rolling versions.
  await platform.publish({ forms: [{ ...definition._original, version: 9 }] });
  await life.settle('Discard');
  expect(life.definition()).toMatchObject({ version: 9 });
  expect(life.record()).toMatchObject({ measures: 'Theirs' });
});
