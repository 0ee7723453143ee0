/*
 * Exercises the list of queued forms in a real browser page against a running platform: showing,
 * selecting, uploading, cancelling and deleting. Forms are put straight into the queue, the list
 * is created, and the tests compare its rows with what the queue still holds. Delays and failures
 * on the platform, a second queue and direct changes to the store play the part of slow networks
 * and other windows. The platform is shared by all tests, whereas the queue is emptied before each
 * one.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OfflineFormStatus } from '@app/content/queue/offline-form-info';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { QueueDatabase } from '@app/content/queue/queue-database';
import { RunningUploads } from '@app/content/queue/running-uploads';
import { closing, createIncident } from '@app/content/testing/incidents';
import { OwnPlatform } from '@app/content/testing/own-platform';
import { startContent } from '@app/content/testing/signed-in';
import { Authentication } from '@app/core/session/auth-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ToastService } from '@library/kit/toast/toast.service';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { Client, Definition, FormData, FormDataClient, PermissionAction, PublishedContent } from '@sdk';
import { page } from 'vitest/browser';
import { OfflineFormsList } from './offline-forms-list';

/**
 * The list opens its confirmations and alerts as dialogs, so the modal container has to be on the
 * page too.
 */
@Component({
  imports: [ModalContainer, OfflineFormsList],
  template: '<kv-offline-forms-list /><kn-modal-container />',
})
class Host {}

/**
 * The address at which the platform is told to delay or fail, so that uploads are hit and other
 * requests are not.
 */
const answers = 'form-data/incidents';

let platform: OwnPlatform;
let form: Definition;

const queue = () => TestBed.inject(OfflineQueue);

beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  await page.viewport(1280, 900);
  vi.spyOn(console, 'log').mockReturnValue();
  await startContent(platform);
  form = await TestBed.inject(PublishedContent).getForm('incident-report');
  // What is queued on the device can outlast a test, and the rows and counts below are compared
  // exactly.
  for (const { id } of await queue().list()) await queue().delete(id);
});

/**
 * Stores a record under a label of its own, so that rows of the same form can be told apart. The
 * default is evaluated per call, which gives each entry a new incident.
 */
async function store(label: string, record: FormData = createIncident(), status?: OfflineFormStatus) {
  await queue().save(record, { ...form, label }, { status });
  return record;
}

/**
 * Gives a pair of label and sync text per row, in the order on the page. A label missing from the
 * pattern comes out as undefined, so a test with a new label has to add it here.
 */
const rows = () =>
  [...document.querySelectorAll('[data-row]')].map((row) => [
    /First|Second|Third|Overtaken|Own|Closing/.exec(row.textContent)?.[0],
    row.querySelector('.sync')!.textContent.trim(),
  ]);

const dialog = page.getByRole('dialog');
const press = (name: string) => page.getByRole('button', { name }).click();
/**
 * Toggles the row: a second call takes it out of the selection. The match is not exact, because
 * time and first answer follow the label in the name of a row.
 */
const select = (name: string) =>
  page.getByRole('checkbox', { name: `${SharedTermsTK.ActionSelect} ${name}`, exact: false }).click();

it('lists what waits, the oldest first, and sends what the user chooses', async () => {
  for (const label of ['First', 'Second', 'Third']) await store(label);
  TestBed.createComponent(Host);
  const waiting = VeldraTK.OfflineFormsWaitingSyncLabel;
  await expect.poll(rows).toEqual(['First', 'Second', 'Third'].map((label) => [label, waiting]));
  await select('First');
  await select('Third');
  await press(SharedTermsTK.ActionUpload);
  const sent = VeldraTK.OfflineFormsActionUploadSuccess;
  await expect.poll(rows).toEqual([
    ['First', sent],
    ['Second', waiting],
    ['Third', sent],
  ]);
  // The sent rows are still on the page with their success label, but in the queue only 'Second'
  // is left.
  expect(await queue().count()).toBe(1);
  // What was sent drops out of the selection, so a further press can't send it again.
  await expect.element(page.getByRole('checkbox', { checked: true })).not.toBeInTheDocument();
});

it('tells the reports of a morning apart on a phone', async () => {
  await page.viewport(390, 844);
  await store('First', createIncident({ title: 'Loose plank' }));
  TestBed.createComponent(Host);
  await expect.poll(() => document.querySelector('dd')?.textContent).toMatch(/\d:\d\d/);
  await expect.element(page.getByText('Loose plank')).toBeVisible();
  // Finds the checkbox by label and time together, which shows that the name of the row carries
  // the time as well.
  await select(`First, ${document.querySelector('dd')!.textContent.trim()}`);
});

it('tells each kind of failure once, and keeps what could not be sent', async () => {
  const stored = await store('Overtaken');
  const saved = await queue().upload(stored.id!);
  const options = { projectId: 'harbour', preview: false, bucket: 'incidents' };
  const bucket = new FormDataClient(TestBed.inject(Client), options);
  // Saves a newer revision past the queue. The entry stored next still builds on the revision in
  // 'saved', so its upload must end in a conflict.
  await bucket.save({ ...saved, ...closing }, { revision: saved?._rev });
  await store('Overtaken', { ...saved, ...closing, measures: 'Removed' });
  await store('First');
  await store('Second');
  TestBed.createComponent(Host);
  // The first checkbox on the page ticks all three rows at once.
  await page.getByRole('checkbox').first().click();
  await platform.failWhile(answers, { method: 'PUT', status: 500, body: {} }, async () => {
    await press(SharedTermsTK.ActionUpload);
    await expect.element(dialog.getByRole('heading', { name: '500' })).toBeVisible();
    await press(SharedTermsTK.ActionOk);
    // Three uploads failed for the same reason, yet one confirmation has to be enough: no second
    // dialog may follow.
    await expect.element(dialog).not.toBeInTheDocument();
  });
  const failed = VeldraTK.OfflineFormsActionUploadFail;
  expect(rows().map(([, state]) => state)).toEqual([failed, failed, failed]);

  // Pressed without selecting anew: failed rows stay selected, so the user can simply try again.
  await press(SharedTermsTK.ActionUpload);
  await expect.element(dialog.getByText(ShellTK.ConflictModalMessage)).toBeVisible();
  await press(SharedTermsTK.ActionOk);
  const sent = VeldraTK.OfflineFormsActionUploadSuccess;
  expect(rows().map(([, state]) => state)).toEqual([VeldraTK.OfflineFormsConflictLabel, sent, sent]);
  // The two others have arrived and left the queue. The conflicted entry stays, with the measures
  // the user wrote.
  expect(await queue().list()).toMatchObject([{ status: 'Conflicted', data: { measures: 'Removed' } }]);
});

it('knows of an upload that runs when the user comes back', async () => {
  const { id } = await store('First');
  // Holds the answer back long enough for the upload to be still running when the list is created.
  await platform.cause(answers, { delay: 1500 });
  // The expectation is attached before anything is cancelled; otherwise the rejection could go by
  // unhandled.
  const cancelled = expect(queue().upload(id!)).rejects.toMatchObject({ name: 'AbortError' });
  TestBed.createComponent(Host);
  await expect.element(page.getByRole('button', { name: 'First' })).toBeDisabled();
  await select('First');
  await expect.element(page.getByText(CommonTK.TableToolbarSelectedRowsLabel)).toBeVisible();
  // A form that is already being sent must not be offered for sending, even when it is selected.
  await expect
    .element(page.getByRole('button', { name: SharedTermsTK.ActionUpload }))
    .not.toBeInTheDocument();
  // Looked up within the row, so that a Cancel elsewhere on the page is not pressed instead.
  await page.getByRole('row').getByRole('button', { name: SharedTermsTK.ActionCancel }).click();
  await cancelled;
  await expect.element(page.getByRole('button', { name: 'First' })).toBeEnabled();
});

it('says that a form has arrived, also when its upload was cancelled too late', async () => {
  const { id } = await store('First');
  TestBed.createComponent(Host);
  await select('First');
  // Taken before the spy is set, as the replacement still has to call the real method.
  const { finish } = QueueDatabase.prototype;
  // Cancels at the moment the upload is being finished, when the platform has already answered. It
  // has to be a plain function: an arrow function would have no 'this' of the database to pass on.
  vi.spyOn(QueueDatabase.prototype, 'finish').mockImplementation(function (this: QueueDatabase, ...answer) {
    TestBed.inject(RunningUploads).get(id!)?.cancel();
    return finish.apply(this, answer);
  });
  await press(SharedTermsTK.ActionUpload);
  await expect.poll(rows).toEqual([['First', VeldraTK.OfflineFormsActionUploadSuccess]]);
});

it('finds out that what once was a conflict has arrived', async () => {
  const record = await store('First');
  await queue().upload(record.id!);
  // Queues again, as conflicted, the very record that the platform already has.
  await store('First', record, OfflineFormStatus.Conflicted);
  TestBed.createComponent(Host);
  // No button is pressed: the list has to find out by itself when it opens, and the entry leaves
  // the queue.
  await expect.poll(rows).toEqual([['First', VeldraTK.OfflineFormsActionUploadSuccess]]);
  expect(await queue().count()).toBe(0);
});

it('takes out a form that another window has deleted, and goes on with the next', async () => {
  const { id } = await store('First');
  await store('Second');
  TestBed.createComponent(Host);
  // Stored while the list is already open, so its row has to turn up without a reload.
  await store('Third');
  for (const name of ['First', 'Second', 'Third']) await select(name);
  // Deleted past the list, which still shows the row as selected. The upload must drop that row
  // and not stop at it.
  await queue().delete(id!);
  await press(SharedTermsTK.ActionUpload);
  const sent = VeldraTK.OfflineFormsActionUploadSuccess;
  await expect.poll(rows).toEqual([
    ['Second', sent],
    ['Third', sent],
  ]);
});

it('deletes after a question', async () => {
  await store('First');
  TestBed.createComponent(Host);
  await select('First');
  await press(SharedTermsTK.ActionDelete);
  await press(SharedTermsTK.ActionCancel);
  // Cancelling the question must leave the entry alone; only the second round, with a
  // confirmation, deletes it.
  expect(await queue().count()).toBe(1);
  await press(SharedTermsTK.ActionDelete);
  await press(SharedTermsTK.ActionConfirm);
  await expect.poll(() => queue().count()).toBe(0);
  await expect.element(page.getByText(CommonTK.TableFeedbackDataEmptyTitle)).toBeVisible();
});

it('waits to delete a form that another window sends, and says that it was too late', async () => {
  const { id } = await store('First');
  // A second queue beside the injected one, which works on the same store as another window would.
  const other = TestBed.runInInjectionContext(() => new OfflineQueue());
  const warn = vi.spyOn(TestBed.inject(ToastService), 'warning');
  TestBed.createComponent(Host);
  await select('First');
  // The question is opened before the other window starts to send, so the upload begins between
  // asking and confirming.
  await press(SharedTermsTK.ActionDelete);
  await platform.cause(answers, { delay: 1500 });
  // Its uploads are those of another window.
  const uploads = vi.spyOn(RunningUploads.prototype, 'get').mockReturnValue(undefined);
  const sent = other.upload(id!);
  await press(SharedTermsTK.ActionConfirm);
  // The deletion can't go through while the form is being sent, so the row says that it waits.
  await expect.poll(rows).toEqual([['First', VeldraTK.OfflineFormsWaitingDeletionLabel]]);
  expect(await sent).toMatchObject({ id });
  // The upload has won, so the user gets exactly one warning that his deletion came too late;
  // after that the row goes.
  await expect.poll(() => warn.mock.calls).toEqual([[VeldraTK.OfflineFormsDeletionTooLateMessage]]);
  uploads.mockRestore();
  await expect.poll(rows).toEqual([]);
});

it('offers to send only what the user may send', async () => {
  await store('Own');
  await store('Closing', createIncident(closing));
  // Adding is all that is allowed now, which covers 'Own' but not 'Closing'. It is set before the
  // list is created.
  TestBed.inject(Authentication).userPermissions = [
    { path: ['projects', '?', 'buckets', '?', 'docs'], actions: [{ name: PermissionAction.Add }] },
  ];
  TestBed.createComponent(Host);
  await select('Own');
  await expect.element(page.getByRole('button', { name: SharedTermsTK.ActionUpload })).toBeVisible();
  // With both selected the upload is still offered, since one of them can go.
  await select('Closing');
  await expect.element(page.getByRole('button', { name: SharedTermsTK.ActionUpload })).toBeVisible();
  // Takes 'Own' out again. 'Closing' alone can't be sent, so the button has to disappear.
  await select('Own');
  await expect
    .element(page.getByRole('button', { name: SharedTermsTK.ActionUpload }))
    .not.toBeInTheDocument();
});
