/*
 * Checks the offline queue from the outside: submissions are queued, uploaded while the platform,
 * the disk or another window gets in the way, and then looked up on both sides. One platform
 * serves all tests, while each test signs in afresh and starts with an emptied queue. The pattern
 * is to queue an incident, cause a fault or a delay, upload, and then compare what the platform
 * holds with what is still queued. Faults and delays have to be in place before the upload starts,
 * and spies on the save call tell when a request is really under way.
 */
import { TestBed } from '@angular/core/testing';
import { Authentication } from '@app/core/session/auth-service';
import {
  Client,
  Definition,
  ErrorType,
  FormData,
  FormDataClient,
  PublishedContent,
  generateUUID,
} from '@sdk';
import { webPage } from '@sdk/testing/local-platform';
import { losePatience } from '@sdk/testing/lose-patience';
import { watchFetch } from '@sdk/testing/watch-fetch';
import { addHours } from 'date-fns';
import { closing, createIncident, createPhoto } from '../testing/incidents';
import { OwnPlatform } from '../testing/own-platform';
import { signInAs, startContent } from '../testing/signed-in';
import { OfflineFormStatus } from './offline-form-info';
import { OfflineQueue } from './offline-queue';
import { OpenForms } from './open-forms';
import { QueueDatabase } from './queue-database';
import { RunningUploads } from './running-uploads';

/**
 * Faults and delays are aimed by path, so a test can disturb the answers while the files get
 * through, or the other way round.
 */
const answers = 'form-data/incidents';
const files = 'form-data/_files';

/**
 * Looked up at each call: the injector is only set up in `beforeEach`, after these lines have run.
 */
const queue = () => TestBed.inject(OfflineQueue);

let platform: OwnPlatform;
let form: Definition;

beforeAll(async () => (platform = await OwnPlatform.start()));

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  await startContent(platform);
  form = await TestBed.inject(PublishedContent).getForm('incident-report');
  // What is queued outlives a test, so leftovers of an earlier one would spoil the counts.
  for (const { id } of await queue().list()) await queue().delete(id);
});

/** Queues an incident with photos of 1000 bytes. */
async function queueIncident(photos = 0) {
  const names = Array.from({ length: photos }, (_, index) => ({ id: generateUUID(), name: `${index}.png` }));
  // The identifiers of the photos have to be in the answers: an upload skips stored files whose
  // identifier does not occur in them.
  const incident = createIncident(photos ? { photos: names } : {});
  // Files come before the answers, as in a form that is still being filled in; the queue accepts
  // them for a submission it does not know yet.
  for (const { id, name } of names) await queue().saveAttachment(incident.id, id, createPhoto(name));
  await queue().save(incident, form);
  return incident;
}

/**
 * Asks the platform, not the queue, so the sizes prove that the bytes have arrived. Without photos
 * the result is an empty list.
 */
const sizesOf = ({ photos = [] }: FormData) =>
  Promise.all((photos as { id: string }[]).map(({ id }) => platform.getFileSize(id)));

const isQueued = async ({ id }: { id: string }) => !!(await queue().getFormInfo(id));

/**
 * A revision starts with a counter: `1-` means stored once, so a submission that was sent and
 * stored twice would show up as `2-`.
 */
const revision = (number: number): unknown => expect.stringMatching(new RegExp(`^${number}-`));

it('sends a submission with its files, just as it was entered, and lets go of it', async () => {
  const incident = await queueIncident(2);
  expect(await queue().count()).toBe(1);
  const saved = await queue().upload(incident.id);
  expect(saved).toMatchObject({ ...incident, _createdBy: 'admin' });
  expect(await platform.getIncident(incident.id)).toEqual(saved);
  expect(await sizesOf(incident)).toEqual([1000, 1000]);
  expect(await queue().count()).toBe(0);
  // Nothing is queued under this identifier any more, which is no error: the upload ends with
  // `undefined` before it sends anything.
  expect(await queue().upload(incident.id)).toBeUndefined();
});

it('keeps what it first knew of a submission that is saved again, but for its form', async () => {
  const incident = await queueIncident(1);
  const first = await queue().getFormInfo(incident.id);
  expect(first).toMatchObject({
    bucket: 'incidents',
    projectId: 'harbour',
    state: 'Reported',
    status: 'Pending',
  });
  // One photo of 1000 bytes plus the answers as JSON. `save` hands over a size of 0, so the sum is
  // made where the submission is stored.
  expect(first?.size).toBe(1000 + JSON.stringify(incident).length);

  const changed = { ...incident, title: 'Plank', _state: 'Closed' };
  const later = { ...form, version: 2 };
  await queue().save(changed, later, { status: OfflineFormStatus.Conflicted });
  const size = 1000 + JSON.stringify(changed).length;
  // The answers now say `Closed`, yet the info keeps the state `Reported` and the first
  // `storedAt`; only form, size and status follow the second save.
  expect(await queue().getFormInfo(incident.id)).toEqual({
    ...first,
    form: later,
    size,
    status: 'Conflicted',
  });
  expect(await queue().getData(incident.id)).toEqual(changed);
});

describe('when something fails on the way', () => {
  // The fault lasts as long as the callback, in which the upload has to fail; the next upload
  // meets a working platform again.
  const fail = (path: string, fault: object, { id }: { id: string }) =>
    platform.failWhile(path, fault, () => expect(queue().upload(id)).rejects.toThrow());

  // Each row leaves open whether the request has arrived. A 409 in plain text comes from a gateway
  // and must not pass for a conflict, and a page or a foreign body with status 200 must not pass
  // for a stored record.
  it.each<[string, string, object]>([
    ['the platform fails at a file', files, { status: 500 }],
    ['the connection breaks half-way through a file', files, { drop: 'halfway' }],
    ['the answer to a file gets lost', files, { drop: 'after' }],
    ['a gateway has no time for a file', files, { status: 409, body: '', contentType: 'text/plain' }],
    ['the platform fails at the answers', answers, { status: 500 }],
    ['the connection breaks half-way through the answers', answers, { drop: 'halfway' }],
    ['the answer to the answers gets lost', answers, { drop: 'after' }],
    ['a gateway has no time for the answers', answers, { status: 409, body: '', contentType: 'text/plain' }],
    ['a login page takes the answers', answers, webPage()],
    ['a maintenance page takes the answers', answers, { status: 200, body: { id: 'notice' } }],
  ])('nothing is missing and nothing is there twice: %s', async (_, path, fault) => {
    const incident = await queueIncident(3);
    await fail(path, fault, incident);
    // None of these failures is a verdict of the platform, so neither a conflict nor a refusal may
    // be noted.
    const undecided = { status: OfflineFormStatus.Pending, refusal: undefined };
    expect(await queue().getFormInfo(incident.id)).toMatchObject(undecided);
    // Still revision 1 where only the answer was lost: the repeated save meets a conflict,
    // `findOwnSave` recognises the stored record as what was sent, and that record is returned
    // instead of being saved again.
    expect(await queue().upload(incident.id)).toMatchObject({ ...incident, _rev: revision(1) });
    expect(await sizesOf(incident)).toEqual([1000, 1000, 1000]);
    expect(await isQueued(incident)).toBe(false);
  });

  it('what was changed after a lost answer arrives too, and is no conflict', async () => {
    const incident = await queueIncident();
    await fail(answers, { drop: 'after' }, incident);
    await queue().save({ ...incident, ...closing }, form);
    // This one does not even get there: the platform still has what was sent before it.
    await fail(answers, { drop: 'before' }, incident);
    // The platform holds the first version, while the latest try noted the second as sent. Both
    // have to be remembered: the first is recognised as the queue's own, and the changed answers
    // are saved on top of its revision, from 1 to 2.
    expect(await queue().upload(incident.id)).toMatchObject({ ...closing, _rev: revision(2) });
    expect(await isQueued(incident)).toBe(false);
  });

  it.each([true, false])(
    'a correction of what another window sends is a conflict: sent before %s',
    async (isSent) => {
      const incident = await queueIncident();
      // A second instance stands for the other window: it has fields of its own but works on the
      // same stored queue.
      const other = TestBed.runInInjectionContext(() => new OfflineQueue());
      const corrected = { ...incident, title: 'Plank' };
      const sending = vi.spyOn(FormDataClient.prototype, 'save');
      await platform.cause(answers, { delay: 300 });
      const sent = other.upload(incident.id);
      // Either the other window is done before the correction is saved, or its request has left
      // and waits for the delayed answer. Polling the spy makes sure that it has read the old
      // answers by then.
      await (isSent ? sent : expect.poll(() => sending.mock.calls.length).toBe(1));
      await queue().save(corrected, form, { origin: incident });
      await sent;
      // The stored record is the queue's own, but the correction does not build on it as a next
      // step would, so `sendRecord` passes the conflict on instead of overwriting the title.
      await expect(queue().upload(incident.id)).rejects.toMatchObject({ type: ErrorType.Conflict });
      const kept = { status: OfflineFormStatus.Conflicted, data: corrected };
      expect(await queue().find(incident.id)).toMatchObject(kept);
      expect(await platform.getIncident(incident.id)).toMatchObject({ title: incident.title });
    },
  );

  /** Somebody else does. */
  const changeOnPlatform = async (id: string) => {
    // Goes round the queue, straight to the bucket, and names the current revision so that the
    // platform accepts the change.
    const options = { projectId: 'harbour', preview: false, bucket: 'incidents' };
    const bucket = new FormDataClient(TestBed.inject(Client), options);
    const stored = await bucket.get(id);
    await bucket.save({ ...stored, ...closing, measures: 'Removed' }, { revision: stored._rev });
  };

  it('what has arrived is no conflict, also when somebody has gone on with it', async () => {
    const incident = await queueIncident();
    await fail(answers, { drop: 'after' }, incident);
    await changeOnPlatform(incident.id);
    // The current record carries the other person's change and matches nothing that was sent. The
    // older revisions still contain the submission, so revision 1 is the answer and the later
    // change stays untouched.
    expect(await queue().upload(incident.id)).toMatchObject({ ...incident, _rev: revision(1) });
    expect(await isQueued(incident)).toBe(false);
    expect(await platform.getIncident(incident.id)).toMatchObject({ measures: 'Removed' });
  });

  it('what somebody else has changed meanwhile is a conflict', async () => {
    const incident = await queueIncident();
    const saved = await queue().upload(incident.id);
    await changeOnPlatform(incident.id);
    // `saved` brings its `_rev` along, which is outdated by now. No revision on the platform
    // equals these answers, so the conflict is real and the submission stays queued.
    await queue().save({ ...saved, ...closing }, form);
    await expect(queue().upload(incident.id)).rejects.toMatchObject({ type: ErrorType.Conflict });
    expect(await platform.getIncident(incident.id)).toMatchObject({ measures: 'Removed' });
    expect(await isQueued(incident)).toBe(true);
  });

  it('a photo that the platform refuses can be taken out again', async () => {
    const incident = await queueIncident(1);
    await platform.failWhile(files, { status: 413 }, async () => {
      await expect(queue().upload(incident.id)).rejects.toMatchObject({ code: 413 });
      // JSON drops a key that is `undefined`, so the photo's identifier is gone from the answers
      // and its file is passed over. The fault is still in force here: a request for the file
      // would fail again.
      await queue().save({ ...incident, photos: undefined }, form);
      expect(await queue().upload(incident.id)).toBeDefined();
    });
  });

  it('a submission that has arrived counts as sent, also while the queue cannot let go of it', async () => {
    const incident = await queueIncident();
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // Replaced on the prototype, because the queue creates its database object itself. The answers
    // are stored by then, so the failure only leads to a warning.
    const broken = vi.spyOn(QueueDatabase.prototype, 'finish').mockRejectedValue(new Error('Disk'));
    expect(await queue().upload(incident.id)).toMatchObject(incident);
    expect(warn).toHaveBeenCalledOnce();
    broken.mockRestore();
    expect(await queue().upload(incident.id)).toMatchObject(incident);
    expect(await isQueued(incident)).toBe(false);
    expect(await platform.getIncident(incident.id)).toMatchObject({ _rev: revision(1) });
  });

  it('a full disk keeps the queue as it was', async () => {
    const incident = await queueIncident();
    const put = IDBObjectStore.prototype.put;
    vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, ...value) {
      // Only the stores with this ending are full; writes to others still succeed. The checks
      // below thus show that a save that breaks off half-way leaves nothing behind.
      if (this.name.endsWith('Meta')) throw new DOMException('No space left', 'QuotaExceededError');
      return put.apply(this, value);
    });
    const full = { name: 'QuotaExceededError' };
    await expect(queue().saveAttachment(incident.id, 'photo', createPhoto())).rejects.toMatchObject(full);
    await expect(queue().save({ ...incident, title: 'Plank' }, form)).rejects.toMatchObject(full);
    vi.restoreAllMocks();
    expect(await queue().getData(incident.id)).toEqual(incident);
    expect(await queue().getFileInfos(incident.id)).toEqual([]);
  });

  it('a full disk lets submissions leave, or it would never get room again', async () => {
    const incident = await queueIncident(2);
    vi.spyOn(console, 'warn').mockReturnValue();
    // Here no store takes anything. Notes on the progress may fail with a warning, but leaving the
    // queue has to work without a single `put`.
    vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('No space left', 'QuotaExceededError');
    });
    expect(await queue().upload(incident.id)).toMatchObject(incident);
    expect(await sizesOf(incident)).toEqual([1000, 1000]);
    expect(await isQueued(incident)).toBe(false);
  });
});

describe('while an upload runs', () => {
  const uploads = () => TestBed.inject(RunningUploads);

  it('what is entered meanwhile stays queued, and follows', async () => {
    const incident = await queueIncident();
    const sending = vi.spyOn(FormDataClient.prototype, 'save');
    await platform.cause(answers, { delay: 300 });
    const first = queue().upload(incident.id);
    await expect.poll(() => sending.mock.calls.length).toBe(1);
    await queue().save({ ...incident, ...closing }, form);
    // Asked for while the first is still under way: the lock of this submission makes it wait. The
    // first sent what it had read at its start, so the newer answers are still there for the
    // second.
    const second = queue().upload(incident.id);
    expect(await first).toMatchObject({ _state: 'Reported' });
    expect(await second).toMatchObject({ ...closing, _rev: revision(2) });
    expect(await isQueued(incident)).toBe(false);
  });

  it('another window waits, and finds it done', async () => {
    const incident = await queueIncident();
    const other = TestBed.runInInjectionContext(() => new OfflineQueue());
    const outcomes = await Promise.all([queue().upload(incident.id), other.upload(incident.id)]);
    // Both compete for the same lock. Whoever comes second looks into the queue only afterwards,
    // finds nothing and sends nothing.
    expect(outcomes).toEqual([expect.objectContaining(incident), undefined]);
  });

  it('its progress is known until it ends', async () => {
    const incident = await queueIncident(2);
    await platform.cause(answers, { delay: 200 });
    const upload = queue().upload(incident.id);
    const total = (await queue().getFormInfo(incident.id))?.size;
    // Two photos of 1000 bytes are through while the answers are held up. The total includes the
    // answers, so `done` stays below it until the end.
    await expect.poll(() => uploads().get(incident.id)?.progress()).toEqual({ done: 2000, total });
    await upload;
    expect(uploads().any).toBe(false);
  });

  it('the user can cancel it', async () => {
    const incident = await queueIncident(1);
    await platform.cause(files, { delay: 200 });
    const upload = queue().upload(incident.id);
    // Works only because `upload` registers itself before it first waits; otherwise there would be
    // nothing to cancel yet and the upload would go through.
    uploads().get(incident.id)?.cancel();
    await expect(upload).rejects.toMatchObject({ name: 'AbortError', message: 'Upload aborted' });
    expect(uploads().any).toBe(false);
    expect(await platform.getIncident(incident.id)).toBeUndefined();
    expect(await queue().upload(incident.id)).toMatchObject(incident);
  });

  it('it has arrived all the same when it is cancelled too late', async () => {
    const incident = await queueIncident();
    watchFetch(async ({ method }, send) => {
      const answer = await send();
      // Cancels after the platform has stored the answers but before the client sees the reply.
      // The upload fails for its caller, although the record exists.
      if (method === 'PUT') uploads().get(incident.id)?.cancel();
      return answer;
    });
    await expect(queue().upload(incident.id)).rejects.toMatchObject({ name: 'AbortError' });
    // After a cancelled upload the queue asks the platform whether the submission has arrived.
    // That may still be going on when the caller gets the error, hence the polling.
    await expect.poll(() => isQueued(incident)).toBe(false);
    expect(await platform.getIncident(incident.id)).toMatchObject({ _rev: revision(1) });
  });

  it('it is given up when the network swallows it, and holds up no other try', async () => {
    const incident = await queueIncident();
    await platform.cause(answers, { delay: 60_000 });
    const regainPatience = losePatience(200);
    await expect(queue().upload(incident.id)).rejects.toMatchObject({ type: ErrorType.Connection });
    regainPatience();
    expect(await isQueued(incident)).toBe(true);
    // This can only run because the failed upload has released its lock.
    expect(await queue().upload(incident.id)).toMatchObject({ _rev: revision(1) });
  });

  it('a sign-out ends it and leaves everything with its user', async () => {
    const incident = await queueIncident(2);
    await platform.cause(files, { delay: 200 });
    const upload = queue().upload(incident.id);
    const signedOut = TestBed.inject(Authentication).logout();
    // Awaited before the sign-out, so that the rejection does not go unhandled in the meantime.
    await expect(upload).rejects.toMatchObject({ name: 'AbortError' });
    await signedOut;

    await signInAs('supervisor');
    // The user's identifier is part of the database name, so the supervisor sees a queue of their
    // own, and the admin finds the old one again later.
    expect(await queue().count()).toBe(0);
    expect(await platform.getIncident(incident.id)).toBeUndefined();
    await signInAs('admin');
    expect(await queue().upload(incident.id)).toMatchObject({ ...incident, _createdBy: 'admin' });
    expect(await sizesOf(incident)).toEqual([1000, 1000]);
  });
});

it('keeps a submission for its user, also when the session has expired or another tab has taken it over', async () => {
  const incident = await queueIncident();
  const { token } = TestBed.inject(Client);
  TestBed.inject(Client).token = null;
  // The queue is found by the user's identifier, not by the token, so it remains readable without
  // one.
  expect(await isQueued(incident)).toBe(true);
  TestBed.inject(Client).token = token;

  const user = localStorage.getItem('KnUser')!;
  localStorage.setItem('KnUser', JSON.stringify({ id: 'of-the-other-tab' }));
  // The stored user is no longer the one signed in here, so the upload is turned down before
  // anything is sent.
  await expect(queue().upload(incident.id)).rejects.toThrow('another tab');
  localStorage.setItem('KnUser', user);
  expect(await queue().upload(incident.id)).toMatchObject(incident);
});

it('deletes a submission with its files, and the files of forms that nobody submitted', async () => {
  const incident = await queueIncident(1);
  const isStored = async (id: string) => (await queue().getFileInfos(id)).length > 0;
  const [open, left] = [generateUUID(), generateUUID()];
  await queue().saveAttachment(open, generateUUID(), createPhoto());
  await queue().saveAttachment(left, generateUUID(), createPhoto());
  const close = OpenForms.register(open);
  await queue().prune();
  expect(await isStored(left), 'a form of today may come back').toBe(true);
  // Only the date is faked, since polling and the database need real timers. The limit is one day,
  // so after 25 hours the files count as old.
  vi.useFakeTimers({ toFake: ['Date'], now: addHours(new Date(), 25) });
  onTestFinished(() => void vi.useRealTimers());
  await queue().prune();
  // In this order: queued, still open, and left behind. Only the last has neither a submission nor
  // an open form to protect its files.
  expect(await Promise.all([incident.id, open, left].map(isStored))).toEqual([true, true, false]);
  close();
  // The form's lock is released asynchronously; pruning before that would still spare its files.
  await expect.poll(OpenForms.list).toEqual(new Set());
  await queue().prune();
  expect(await Promise.all([incident.id, open].map(isStored))).toEqual([true, false]);

  const deletions = vi.fn();
  queue().deletions.subscribe(deletions);
  await queue().delete(left);
  // The files of this one were pruned before, so there was nothing to delete, and listeners hear
  // nothing of it.
  expect(deletions).not.toHaveBeenCalled();
  await queue().delete(incident.id);
  expect(deletions).toHaveBeenCalledOnce();
  expect(await isStored(incident.id)).toBe(false);
});

it('knows that a form is open although the browser took its lock while the page was left', async () => {
  const close = OpenForms.register('left');
  // Stealing takes the lock from the form, and the empty callback gives it up at once, so the form
  // is no longer listed although it was never closed.
  await navigator.locks.request('KnOpenForm:left', { steal: true }, () => undefined);
  expect(await OpenForms.list()).toEqual(new Set());
  // Browsers send this event with `persisted` when a page returns from their memory; the form then
  // has to claim its lock again.
  dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  await expect.poll(OpenForms.list).toEqual(new Set(['left']));
  close();
});
