/*
 * Drives the screen of one queued form in a real browser page, with a platform that is started
 * once and shared by all tests. Before each test the draft 'a' is stored and Router.navigate is
 * replaced by a spy, so leaving the screen shows as a call. The tests then type, press and read
 * back what the queue holds. Several of them change the queue or the platform behind the open
 * screen, to see whose answers win and that no answer is lost on a failure.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { OfflineFormStatus } from '@app/content/queue/offline-form-info';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { QueueDatabase } from '@app/content/queue/queue-database';
import { OwnPlatform } from '@app/content/testing/own-platform';
import { startContent } from '@app/content/testing/signed-in';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ToastService } from '@library/kit/toast/toast.service';
import { Definition, FieldType, FormData, generateUUID } from '@sdk';
import { page } from 'vitest/browser';
import { OfflineForm } from './offline-form';

/** A note that can be sent, and taken back to be sent again. */
const note: Definition = {
  identifier: 'note',
  label: 'Note',
  version: 1,
  bucket: 'incidents',
  fields: [
    {
      type: FieldType.Section,
      transitions: [
        { source: 'Start', target: 'Draft', action: 'Keep', actionLabel: 'Keep' },
        { source: 'Draft', target: 'Sent', action: 'Send', actionLabel: 'Send' },
      ],
      fields: [{ type: FieldType.Text, identifier: 'title', label: 'Text' }],
    },
  ],
};
/**
 * Has gone from Start to Draft by Keep, so Send is the transition that follows, and 'Sent' is the
 * state the tests look for afterwards.
 */
const draft: FormData = {
  id: 'a',
  title: 'Plank',
  _definitionIdentifier: 'note',
  _definitionVersion: 1,
  _state: 'Draft',
  _action: 'Keep',
  _history: [{ state: 'Start', action: 'Keep' }],
};

let platform: OwnPlatform;
/**
 * True as soon as any navigation was asked for, whatever its target; the target matters in the
 * conflict test alone.
 */
let left: () => boolean;

/**
 * A function and not a constant: TestBed builds new services for each test, and nothing may be
 * injected before startContent has run.
 */
const queue = () => TestBed.inject(OfflineQueue);
const text = page.getByLabelText('Text');
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const toast = () => TestBed.inject(ToastService).toasts().at(-1)?.message;

beforeAll(async () => {
  // What reaches this platform outlives a single test. Tests whose upload succeeds therefore take
  // a new UUID as id, while 'a' and 'b' are uploaded only where the platform is made to refuse
  // them.
  platform = await OwnPlatform.start();
  await platform.publish({ forms: [note] });
});
beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  await startContent(platform);
  await queue().save(draft, note);
  // Resolves without changing the route, so the component stays alive after it has "left" and can
  // still be looked at.
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  left = () => navigate.mock.calls.length > 0;
});

/**
 * Puts the modal container beside the form, so that the dialogs the form opens can be found and
 * answered on the page.
 */
@Component({
  imports: [ModalContainer, OfflineForm],
  template: '<kv-offline-form [key]="key()" /><kn-modal-container />',
})
class Host {
  readonly key = input.required<string>();
}

function open(key = 'a') {
  // The key must be set before the first change detection, because reading a required input that
  // has no value throws.
  const screen = TestBed.createComponent(Host);
  screen.componentRef.setInput('key', key);
  return screen;
}

it('changes what is stored', async () => {
  open();
  await text.fill('Loose plank');
  await press('Send');
  await expect.poll(toast).toBe(VeldraTK.OfflineFormFeedbackStoreSuccess);
  expect(left()).toBe(true);
  expect(await queue().getData('a')).toMatchObject({ title: 'Loose plank', _state: 'Sent' });
});

it('changes also what another window has sent meanwhile, without a conflict', async () => {
  const id = generateUUID();
  await queue().save({ ...draft, id }, note);
  open(id);
  await text.fill('Loose plank');
  // The entry is sent from under the open screen, after the user has typed but before he presses
  // Send.
  await queue().upload(id);
  await press('Send');
  await expect.poll(left).toBe(true);
  // Send has queued the entry once more. This second upload must get through and hand back the
  // changed record, which shows that the screen did not go on with an outdated revision.
  expect(await queue().upload(id)).toMatchObject({ title: 'Loose plank', _state: 'Sent' });
});

describe('what another window has changed meanwhile', () => {
  const stored = () => queue().getData('a');

  // Types 'Mine', then saves 'Theirs' under the same key, so that Send runs into the conflict
  // dialog. Each test below starts with that dialog open and the store still holding 'Theirs':
  // nothing is overwritten before the user has decided.
  beforeEach(async () => {
    open();
    await text.fill('Mine');
    await queue().save({ ...draft, title: 'Theirs' }, note);
    await press('Send');
    await expect.element(page.getByText(ShellTK.ConflictModalTitle)).toBeVisible();
    expect(await stored()).toMatchObject({ title: 'Theirs' });
  });

  it('is replaced when the user says so', async () => {
    await press(ShellTK.ConflictModalActionSave);
    await expect.poll(left).toBe(true);
    expect(await stored()).toMatchObject({ title: 'Mine', _state: 'Sent' });
  });

  it('can be taken over, and changed again', async () => {
    await press(ShellTK.ConflictModalActionDiscard);
    await expect.element(text).toHaveValue('Theirs');
    // No second dialog is expected: having taken over 'Theirs', the screen counts as up to date
    // and may store again.
    await press('Send');
    await expect.poll(left).toBe(true);
    expect(await stored()).toMatchObject({ title: 'Theirs', _state: 'Sent' });
  });

  it('leaves the own answers on the screen', async () => {
    await press(SharedTermsTK.ActionClose);
    await expect.element(text).toHaveValue('Mine');
    // The button has to come back to life, or the user would be stuck with answers he can no
    // longer send.
    await expect.element(page.getByRole('button', { name: 'Send' })).toBeEnabled();
    expect(await stored()).toMatchObject({ title: 'Theirs' });
  });
});

it('leads from a conflict to what the platform holds, and lets go of the own answers only then', async () => {
  const id = generateUUID();
  await queue().save({ ...draft, id }, note);
  await queue().upload(id);
  // Now the platform holds 'Plank' and the device 'Mine' under one id, and the status makes the
  // screen open with the conflict question at once.
  await queue().save({ ...draft, id, title: 'Mine' }, note, { status: OfflineFormStatus.Conflicted });
  const screen = open(id);
  await expect.element(page.getByText('Mine')).toBeVisible();
  // With the platform answering 503 the stored record can't be fetched, so the own entry must
  // survive the discard. The toast is the sign that the attempt is over.
  await platform.failWhile('form-data/incidents', { status: 503 }, async () => {
    await press(ShellTK.ConflictModalActionDiscard);
    await expect.poll(toast).toBeTruthy();
  });
  expect(await queue().getData(id)).toMatchObject({ title: 'Mine' });
  // The question is asked once per load, so the screen has to be opened anew to get it again.
  screen.destroy();
  open(id);
  await press(ShellTK.ConflictModalActionDiscard);
  await expect.poll(left).toBe(true);
  expect(TestBed.inject(Router).navigate).toHaveBeenCalledWith(
    ['/', 'form-data', 'incidents', id],
    expect.anything(),
  );
  expect(await queue().getData(id)).toBeUndefined();
});

it('keeps what was typed when it could not be stored', async () => {
  open();
  await text.fill('Loose plank');
  const error = new DOMException('No space left', 'QuotaExceededError');
  // Set on the prototype, so it applies to whichever instance the queue uses. The rejection is
  // what a browser reports when its storage is full.
  const full = vi.spyOn(QueueDatabase.prototype, 'save').mockRejectedValue(error);
  await press('Send');
  await expect.poll(toast).toBe(CommonTK.DeviceFullMessage);
  await expect.element(text).toHaveValue('Loose plank');
  // With space again, the same screen must be able to send: the failure has left neither the text
  // nor the form unusable.
  full.mockRestore();
  await press('Send');
  await expect.poll(left).toBe(true);
});

it('opens what the platform has refused where it can be corrected, and asks nothing twice', async () => {
  const remark = { type: FieldType.Text, identifier: 'remark', label: 'Remark' };
  const [writing] = note.fields!;
  // These fields belong to the action Send, which is why Remark turns up only after the button was
  // pressed and needs a confirmation of its own.
  const sending = { type: FieldType.ActionGroup, label: 'Sending', showOn: 'Send', fields: [remark] };
  const asking = { ...note, fields: [{ ...writing, fields: [...writing.fields!, sending] }] };
  // The history runs from the newest step to the oldest: Send from Draft, then Keep from Start.
  const sent = {
    ...draft,
    id: 'b',
    remark: 'A long story',
    _state: 'Sent',
    _action: 'Send',
    _history: [{ state: 'Draft', action: 'Send' }, ...draft._history!],
  };
  await queue().save(sent, asking);
  vi.spyOn(console, 'warn').mockReturnValue();
  // The upload has to reject here, as the refusal noted with the entry is what the rest of the
  // test relies on.
  await platform.failWhile('form-data/incidents', { status: 413 }, () =>
    expect(queue().upload('b')).rejects.toThrow(),
  );
  open('b');
  await text.fill('Short');
  await press('Send');
  await expect.element(page.getByLabelText('Remark')).toHaveValue('A long story');
  await press(SharedTermsTK.ActionConfirm);
  await expect.poll(left).toBe(true);
  const { remark: answer, _history } = (await queue().getData('b'))!;
  // Sending again replaces the refused step instead of adding to it: the history still has two
  // entries, not three, and the remark is the one given the first time.
  expect([answer, _history]).toEqual(['A long story', sent._history]);
  // Storing the corrected form wipes the old refusal, so the entry counts as untried again.
  expect((await queue().getFormInfo('b'))?.refusal).toBeUndefined();
});

it('asks what the platform misses since the form has a later version', async () => {
  const bucket = { identifier: 'incidents', label: 'Incidents', numberPrefix: 'INC-' };
  const [writing] = note.fields!;
  const why = { type: FieldType.Text, identifier: 'why', label: 'Why' };
  // Version 2 adds the question Why to the same section, which the stored draft of version 1 can't
  // have answered.
  const later = { ...note, version: 2, fields: [{ ...writing, fields: [...writing.fields!, why] }] };
  vi.spyOn(console, 'warn').mockReturnValue();
  await platform.failWhile('form-data/incidents', { status: 400 }, () =>
    expect(queue().upload('a')).rejects.toThrow(),
  );
  await platform.publish({ forms: [note, later], buckets: [{ ...bucket, hasRollingVersion: true }] });
  // The platform is shared, so the single version and the plain bucket have to be put back for the
  // tests that follow.
  onTestFinished(() => platform.publish({ forms: [note], buckets: [bucket] }));
  open();
  await page.getByLabelText('Why').fill('Wind');
  await expect.element(text).toHaveValue('Plank');
  // Keep starts from Start only, yet the draft was already in Draft: a refused entry is opened
  // before its last step, which is then taken again.
  await press('Keep');
  await expect.poll(left).toBe(true);
  expect(await queue().getData('a')).toMatchObject({ title: 'Plank', why: 'Wind' });
});

it('says when there is nothing to open', async () => {
  const screen = open('gone');
  await expect.element(page.getByText(VeldraTK.OfflineFormErrorLoad)).toBeVisible();
  // The same component gets another key: the error must go and the form appear, without a new
  // screen.
  screen.componentRef.setInput('key', 'a');
  await expect.element(text).toBeVisible();
});
