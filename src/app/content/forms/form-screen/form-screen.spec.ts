/*
 * Runs the form screen in a small host component against a platform that is started once for all
 * tests, and judges it by toasts, the queue, navigation and the records in the bucket. A form is
 * loaded through the resolver and handed to `show`, which also prepares `leave`. Failures come
 * from `platform.failWhile`, a delayed answer or a mocked `QueueDatabase`, and a competing change
 * from `overtake`. Saving is asynchronous, so a test first polls for a toast or for `left` and
 * checks the remaining state after that.
 */
import { Location } from '@angular/common';
import { ApplicationRef, Component, input, inputBinding, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ShellTK } from '@app/core/dictionaries/shell';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { ActivatedRoute, Router, UrlSegment } from '@angular/router';
import { Client, FormData, FormDataClient } from '@sdk';
import { watchFetch } from '@sdk/testing/watch-fetch';
import { Subject } from 'rxjs';
import { page } from 'vitest/browser';
import { KnContentDataResolver } from '../../kn-content-data-resolver';
import { ShellNavigationService } from '../../navigation/navigation-service';
import { OfflineQueue } from '../../queue/offline-queue';
import { QueueDatabase } from '../../queue/queue-database';
import { OwnPlatform } from '../../testing/own-platform';
import { signInAs, startContent } from '../../testing/signed-in';
import { FormScreen } from './form-screen';

/**
 * Picks the requests that `cause` and `failWhile` act on. It has to name the same bucket as
 * `note`, or the failures would no longer meet the saves of these forms.
 */
const answers = 'form-data/incidents';

/** Drafts stay open; a note that is sent is done. */
const note = {
  identifier: 'incident-report',
  label: 'Note',
  version: 3,
  bucket: 'incidents',
  settings: { scrollToActiveSection: true },
  fields: [
    {
      type: 'Section',
      identifier: 'reading',
      transitions: [{ source: 'Sent', target: 'Read', action: 'Read' }],
    },
    {
      type: 'Section',
      identifier: 'writing',
      transitions: ['Start', 'Draft'].flatMap((source) => [
        { source, target: 'Draft', action: 'Keep', actionLabel: 'Keep', keepOpen: true },
        { source, target: 'Sent', action: 'Send', actionLabel: 'Send' },
      ]),
      fields: [
        { type: 'Text', identifier: 'text', label: 'Text', isRequired: true },
        ...Array.from({ length: 20 }, (_, index) => ({ type: 'Text', identifier: `more${index}` })),
      ],
    },
  ],
};

/** With a draft always at hand. */
const floating = JSON.parse(JSON.stringify({ ...note, identifier: 'floating' }), (_, value) =>
  value?.action === 'Keep' ? { ...value, hasPersistentVisibility: true } : value,
);

/**
 * Shared by all tests, so whoever publishes other forms or buckets has to put these back at the
 * end.
 */
let platform: OwnPlatform;
/**
 * Set by `show`, so it can be called only once a form has been opened.
 */
let leave: () => void;

beforeAll(async () => {
  platform = await OwnPlatform.start();
  await platform.publish({ forms: [note, floating] });
});

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  await startContent(platform);
  // A stub, so that leaving is recorded while the host stays where it is. `left` reads the calls
  // of this very spy.
  vi.spyOn(TestBed.inject(ShellNavigationService), 'back').mockReturnValue();
  // Entries that a former test has left would spoil the exact counts below, such as the one entry
  // expected after a refused save.
  for (const { id } of await queue().list()) await queue().delete(id);
});

/**
 * Looked up at each call and not kept, since the services belong to the injector of the running
 * test.
 */
const queue = () => TestBed.inject(OfflineQueue);
/**
 * `vi.mocked` changes only the type, so this relies on the spy from `beforeEach`. Leaving by way
 * of `backTo` does not count here.
 */
const left = () => vi.mocked(TestBed.inject(ShellNavigationService).back).mock.calls.length > 0;
/**
 * The latest toast, or undefined when there is none.
 */
const toast = () => TestBed.inject(ToastService).toasts().at(-1);

/**
 * A locator searches anew at each use, so this one still works after the form has been drawn again
 * for another record or version.
 */
const text = page.getByLabelText('Text');
/**
 * Exact, so that a button whose name merely contains the word is not taken for it.
 */
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

/**
 * Passes no form data, which makes it a new submission.
 */
async function openNew(): Promise<FormScreen> {
  return show(await TestBed.inject(KnContentDataResolver).getForm('incident-report'));
}

/**
 * Reads the record anew by its id and does not use the one that is passed. The form therefore
 * holds the revision that the platform has at this moment, which the conflict tests build on.
 */
async function openStored({ id }: FormData): Promise<FormScreen> {
  const { definition, formData } = await TestBed.inject(KnContentDataResolver).getFormData('incidents', id!);
  return show(definition, formData);
}

/**
 * Gives the screen its inputs as a page would, with the modal container beside it for the dialogs
 * that the tests answer.
 */
@Component({
  imports: [FormScreen, ModalContainer],
  template: `
    <kv-form [definition]="definition()" [formData]="formData()" [title]="definition().label" />
    <kn-modal-container />
  `,
})
class Host {
  readonly definition = input.required<RuntimeDefinition>();
  readonly formData = input<FormData>();
  /**
   * Throws when it is read before the first change detection, which is why `show` runs that first.
   */
  readonly screen = viewChild.required(FormScreen);
}

/**
 * The bindings are functions that return the same values throughout, so whatever changes on the
 * screen later comes from the screen itself and not from new inputs.
 */
function show(definition: RuntimeDefinition, formData?: FormData): FormScreen {
  const bindings = [inputBinding('definition', () => definition), inputBinding('formData', () => formData)];
  const host = TestBed.createComponent(Host, { bindings });
  host.detectChanges();
  leave = () => host.destroy();
  return host.componentInstance.screen();
}

/**
 * Reads and writes records past the screen, to prepare them and to see what has really arrived.
 */
const bucket = () => {
  const options = { projectId: 'harbour', preview: false, bucket: 'incidents' };
  return new FormDataClient(TestBed.inject(Client), options);
};

/** A draft that the platform holds. */
const storeDraft = (text: string) =>
  bucket().save({
    text,
    _definitionIdentifier: 'incident-report',
    _definitionVersion: 3,
    _state: 'Draft',
    _action: 'Keep',
    _history: [{ state: 'Start', action: 'Keep' }],
  });

/**
 * Saves on top of the revision in `draft`, so a form that was opened from the same draft is then
 * one behind: it still holds revision 1 while the platform has 2. Calling it before the form is
 * opened would cause no conflict.
 */
const overtake = (draft: FormData) =>
  bucket().save(
    { ...draft, text: 'Theirs', _history: [{ state: 'Draft', action: 'Keep' }, ...draft._history!] },
    { revision: draft._rev },
  );

it('sends a new form and leaves', async () => {
  await openNew();
  await text.fill('Loose plank');
  await press('Send');
  await expect.poll(toast).toMatchObject({ level: 'success', message: ShellTK.FormFeedbackSaved });
  expect(left()).toBe(true);
  const sent = { text: 'Loose plank', _state: 'Sent', _definitionVersion: 3 };
  // Looks for one matching record among those in the bucket, so others that are stored there do no
  // harm.
  expect(await bucket().query()).toContainEqual(expect.objectContaining(sent));
});

it('stays with a draft, under the address of its record', async () => {
  const location = TestBed.inject(Location);
  // The router keeps its own state in a history entry. The first save changes the address of this
  // entry, and the state has to come through that unchanged, as is checked further down.
  location.replaceState('/n/3', '', { navigationId: 5 });
  const screen = await openNew();
  await text.fill('Loose');
  expect(screen.edited).toBe(true);
  await press('Keep');
  await expect.poll(toast).toMatchObject({ message: ShellTK.FormFeedbackSaved });
  // The draft is stored, so there is nothing left to lose, although the form is still open.
  expect([left(), screen.edited]).toEqual([false, false]);
  // The new record is found by its text, so this has to happen before the text changes again.
  const { id } = (await bucket().query()).find((record) => record['text'] === 'Loose')!;
  expect(location.path()).toBe(`/form-data/incidents/${id}`);
  expect(location.getState()).toEqual({ navigationId: 5 });

  await text.fill('Loose plank');
  await press('Send');
  await expect.poll(left).toBe(true);
  // The revision shows that both saves went to one record: keeping the draft made revision 1,
  // sending it made 2. A second record would have begun at 1 again.
  expect(await bucket().get(id!)).toMatchObject({ text: 'Loose plank', _rev: expect.stringMatching(/^2-/) });
});

it('leaves the user at the button that has kept a draft', async () => {
  await openNew();
  await text.fill('Loose');
  const keep = page.getByRole('button', { name: 'Keep' });
  await keep.click();
  await expect.poll(toast).toMatchObject({ message: ShellTK.FormFeedbackSaved });
  await expect.element(keep).toHaveFocus();
  // Focus alone would not tell whether the page has moved. The twenty additional fields make the
  // form long, and `scrollToActiveSection` gives it a reason to scroll.
  await expect.element(keep).toBeInViewport();
});

it('leaves the user at the one button of a bar that floats on a phone', async () => {
  show(await TestBed.inject(KnContentDataResolver).getForm('floating'));
  await text.fill('Loose');
  const menu = page.getByRole('button', { name: 'action_show_more' });
  await expect.element(menu).toBeVisible();
  // Nothing scrolls to the place that the bar has at the end.
  (menu.element() as HTMLElement).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Keep' }).click();
  await expect.poll(toast).toMatchObject({ message: ShellTK.FormFeedbackSaved });
  // The button that was pressed went away with its dialog, so focus has to return to the one that
  // opened it.
  await expect.element(menu).toHaveFocus();
});

it('starts anew when the user asks for the form again', async () => {
  await openNew();
  await text.fill('Loose');
  await press('Keep');
  // Waits until the first save shows on the screen. From then on the form has a record and no
  // unsaved answers, so the link is followed without a question.
  await expect.element(page.getByRole('heading', { name: /Draft/ })).toBeVisible();
  // The router keeps the screen: the address on which it opened has not changed.
  await TestBed.inject(Router).navigateByUrl('/n/3/incident-report');
  // An empty field proves the new start, since the draft would still show its text.
  await expect.element(text).toHaveValue('');
});

it('takes another form while the one before is still on its way', async () => {
  await openNew();
  await text.fill('First');
  await press('Keep');
  // The draft has to exist before the next step: only the save of an existing record is a PUT, and
  // that is what the delay is set for.
  await expect.element(page.getByRole('heading', { name: /Draft/ })).toBeVisible();
  await platform.cause(answers, { method: 'PUT', delay: 3000 });
  await press('Keep');
  // One entry in the queue means that the second save has begun and not ended. Navigating before
  // that would not test the overlap.
  await expect.poll(() => queue().count()).toBe(1);
  await TestBed.inject(Router).navigateByUrl('/n/3/incident-report');
  await expect.element(text).toHaveValue('');
  await text.fill('Second');
  await press('Send');
  await expect.poll(left).toBe(true);
});

// The answers are matrix parameters, as in `/n/3/incident-report;text=Crane%207`.
describe('with answers in its address', () => {
  const visit = (answers: object) => {
    // Set before the navigation, because the screen reads its answers from the replaced snapshot
    // while the router reports the change from the real address. Both have to carry the same
    // answers.
    url = [new UrlSegment('incident-report', { ...answers })];
    return TestBed.inject(Router).navigate(['n/3/incident-report', answers]);
  };
  let url: UrlSegment[];

  beforeEach(() => {
    // That of a screen, which is none of its own here.
    let snapshot = TestBed.inject(ActivatedRoute).snapshot;
    // An accessor, since the router assigns a new snapshot when it navigates. The setter takes
    // that one in, and each read lays the current `url` over it without altering the router's own
    // object.
    Object.defineProperty(TestBed.inject(ActivatedRoute), 'snapshot', {
      get: () => Object.assign(Object.create(snapshot) as typeof snapshot, { url }),
      set: (next: typeof snapshot) => (snapshot = next),
    });
  });

  it('starts with them', async () => {
    // The apostrophe has to arrive in the field as it is.
    await visit({ text: "Ada's plank" });
    await openNew();
    await expect.element(text).toHaveValue("Ada's plank");
  });

  it('follows another link, unless the user stays with what was typed', async () => {
    await visit({ text: 'Crane 7' });
    await openNew();
    // No question comes up here: answers that were taken from the address do not count as typed.
    await visit({ text: 'Crane 8' });
    await expect.element(text).toHaveValue('Crane 8');

    await text.fill('Crane 8, left arm');
    const path = () => TestBed.inject(Location).path();
    // The same link is followed twice. Whoever stays keeps the typed text, and the address returns
    // to Crane 8; that also lets the second visit to Crane 9 count as a change again. Whoever
    // leaves gets Crane 9 in both places.
    for (const [crane, answer, value, expected] of [
      ['Crane 9', ShellTK.DontLeaveLabel, 'Crane 8, left arm', 'Crane%208'],
      ['Crane 9', ShellTK.LeaveLabel, 'Crane 9', 'Crane%209'],
    ]) {
      await visit({ text: crane });
      await press(answer);
      await expect.poll(path).toBe(`/n/3/incident-report;text=${expected}`);
      await expect.element(text).toHaveValue(value);
    }
  });
});

it('starts anew where it is the home page', async () => {
  // With `isHome` true there is nowhere to go back to, so sending has to end in an empty form and
  // without a call of `back`.
  vi.spyOn(TestBed.inject(ShellNavigationService), 'isHome', 'get').mockReturnValue(true);
  await openNew();
  await text.fill('Plank');
  await press('Send');
  await expect.element(text).toHaveValue('');
  expect(left()).toBe(false);
});

it('is for reading without the right to store', async () => {
  const draft = await storeDraft('Plank');
  // Comes after the draft is stored, because the visitor may not store one.
  await signInAs('visitor');
  await openStored(draft);
  await expect.element(page.getByText('Plank')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Send' })).toBeDisabled();
  await expect.element(page.getByText(ShellTK.FormReadOnlyMessage)).toBeVisible();
  // That message is for a new form, as the next test shows. A stored record says instead that it
  // is for reading.
  await expect.element(page.getByText(ShellTK.ErrorRequestForbidden)).not.toBeInTheDocument();
});

it('says above a new form that the user may not send it', async () => {
  await signInAs('visitor');
  await openNew();
  await expect.element(page.getByText(ShellTK.ErrorRequestForbidden)).toBeVisible();
});

describe('when a save does not get through', () => {
  it('is left with the form in the queue', async () => {
    await openNew();
    await text.fill('Plank');
    // The toast is awaited inside the callback, so that the failure lasts until the save has been
    // tried. Outside, the save might still get through.
    await platform.failWhile(answers, { drop: 'before' }, async () => {
      await press('Send');
      await expect.poll(toast).toMatchObject({ level: 'warning', message: ShellTK.FormFeedbackQueued });
    });
    expect(left()).toBe(true);
    // Pending and not lost, which is why the screen may close with a mere warning.
    expect(await queue().list()).toMatchObject([{ status: 'Pending', data: { text: 'Plank' } }]);
  });

  it('says why the platform refuses it, and lets the user correct it', async () => {
    await openNew();
    await text.fill('Plank');
    await platform.failWhile(answers, { status: 413, body: { message: 'Too large' } }, async () => {
      await press('Send');
      await expect.poll(toast).toMatchObject({ message: `${ShellTK.ErrorSave}: Too large` });
    });
    // The refused answers stay in the queue while the user corrects them on the screen.
    expect([left(), await queue().count()]).toEqual([false, 1]);
    await text.fill('P');
    await press('Send');
    await expect.poll(left).toBe(true);
    // One toast in all: the complaint goes away once the corrected form is saved. The queue is
    // empty as well, so the second attempt has not added an entry beside the first.
    expect(TestBed.inject(ToastService).toasts()).toMatchObject([{ message: ShellTK.FormFeedbackSaved }]);
    expect(await queue().count()).toBe(0);
  });

  it('asks what the platform misses since the form has a later version', async () => {
    const bucket = { identifier: 'incidents', label: 'Incidents', numberPrefix: 'INC-' };
    const [reading, writing] = note.fields;
    const why = { type: 'Text', identifier: 'why', label: 'Why', isRequired: true };
    const later = {
      ...note,
      version: 4,
      fields: [reading, { ...writing, fields: [...writing.fields!, why] }],
    };
    // Opened before version 4 is published, so the form on the screen is version 3 and lacks the
    // required field.
    await openNew();
    await text.fill('Plank');
    await platform.publish({
      forms: [note, floating, later],
      buckets: [{ ...bucket, hasRollingVersion: true }],
    });
    // The platform outlives this test, and the following ones expect version 3 and a bucket
    // without a rolling version.
    onTestFinished(() => platform.publish({ forms: [note, floating], buckets: [bucket] }));
    // Holds back the requests for forms by 200 ms. Were the error shown before the new definition
    // is there, the toast would win this race and the check for the additional field would fail.
    watchFetch(async ({ url }, send) => {
      if (url.includes('/forms/')) await new Promise((resolve) => setTimeout(resolve, 200));
      return send();
    });
    await press('Send');
    // Nobody may have begun to correct the former one by then.
    await expect.poll(toast).toMatchObject({ level: 'error' });
    // It may be drawn a moment later.
    await TestBed.inject(ApplicationRef).whenStable();
    // Asks once and does not wait. A polling assertion would also pass if the field came too late.
    expect(page.getByLabelText('Why').query()).not.toBeNull();
    await page.getByLabelText('Why').fill('Wind');
    // What was typed into version 3 has moved to version 4.
    await expect.element(text).toHaveValue('Plank');
    await press('Send');
    await expect.poll(left).toBe(true);
  });

  it('keeps what was typed when nothing could be stored, and can be tried again', async () => {
    // Without the queue the answers exist nowhere but on the screen, so it may neither close nor
    // count them as saved.
    const full = vi.spyOn(QueueDatabase.prototype, 'save').mockRejectedValue(new Error('Disk'));
    const screen = await openNew();
    await text.fill('Plank');
    await press('Send');
    await expect.poll(toast).toMatchObject({ level: 'error', message: ShellTK.ErrorSave });
    expect([left(), screen.edited]).toEqual([false, true]);
    full.mockRestore();
    await press('Send');
    await expect.poll(left).toBe(true);
  });
});

describe('when somebody else has changed the record', () => {
  let draft: FormData;

  beforeEach(async () => {
    draft = await storeDraft('Plank');
    await openStored(draft);
    // Happens between opening and sending, so that the form goes out with a revision that is no
    // longer the latest.
    await overtake(draft);
    await text.fill('Mine');
    await press('Send');
    await expect.element(page.getByText(ShellTK.ConflictModalTitle)).toBeVisible();
    // Until the user has decided, also when the window closes now.
    expect(await queue().list()).toMatchObject([{ status: 'Conflicted', data: { text: 'Mine' } }]);
  });

  it('the user can look at the own answers again', async () => {
    await press(SharedTermsTK.ActionClose);
    await expect.element(text).toHaveValue('Mine');
    await expect.element(page.getByRole('button', { name: 'Send' })).toBeEnabled();
    // The entry was a safeguard during the question. With the answers back in the form, it would
    // be a second copy of them.
    await expect.poll(() => queue().count()).toBe(0);
  });

  it('the user can take over what the platform has', async () => {
    await press(ShellTK.ConflictModalActionDiscard);
    await expect.element(text).toHaveValue('Theirs');
    expect(await queue().count()).toBe(0);
    // Sending works now because the form has taken over the other revision along with its text.
    await press('Send');
    await expect.poll(left).toBe(true);
  });

  it('the user can keep the own answers on the device', async () => {
    await press(ShellTK.ConflictModalActionSave);
    await expect.poll(left).toBe(true);
    // The entry remains, still marked as conflicted, because here the queue is the one place that
    // holds the own answers.
    expect(await queue().list()).toMatchObject([{ status: 'Conflicted', data: { text: 'Mine' } }]);
  });
});

it('keeps the form on the screen when its copy could not be stored', async () => {
  // Replaces only intervals and the date. `setTimeout` stays real, so whatever waits by it goes on
  // running.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const draft = await storeDraft('Plank');
  const screen = await openStored(draft);
  await text.fill('Mine');
  await overtake(draft);
  // Makes the regular check for changes by others come due, so the conflict is found without a
  // save.
  vi.advanceTimersByTime(15_000);
  // Fails from here on, so that it hits the copy that the user asks for in the dialog.
  vi.spyOn(QueueDatabase.prototype, 'save').mockRejectedValue(new Error('Disk full'));
  await press(ShellTK.ConflictModalActionSave);
  await expect.poll(toast).toMatchObject({ level: 'error', message: 'Disk full' });
  await expect.element(text).toHaveValue('Mine');
  expect([left(), screen.edited]).toEqual([false, true]);
});

it('asks about a change by others only once the user is back from a dialog of the form', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const draft = await storeDraft('Plank');
  await openStored(draft);
  // Not awaited, since the dialog has to stay open during the next steps.
  void TestBed.inject(ModalService).openAlert();
  const dialogs = page.getByRole('dialog');
  await expect.poll(() => dialogs.elements()).toHaveLength(1);
  // Passes the calls through and merely counts them.
  const found = vi.spyOn(FormDataClient.prototype, 'getRevision');
  await overtake(draft);
  vi.advanceTimersByTime(15_000);
  // Waits until the revision has been asked for and answered. Before that, a single dialog would
  // prove nothing, as the change could not be known yet.
  await expect.poll(() => found.mock.settledResults.length).toBe(1);
  expect(dialogs.elements()).toHaveLength(1);
  await press(SharedTermsTK.ActionOk);
  await expect.element(page.getByText(ShellTK.ConflictModalTitle)).toBeVisible();
});

it('complains no more about a form that the user has left', async () => {
  await openNew();
  await text.fill('Plank');
  await platform.failWhile(answers, { status: 413 }, async () => {
    await press('Send');
    await expect.poll(toast).toMatchObject({ level: 'error' });
  });
  leave();
  // Not polled: the toast has to go together with the screen. The refused entry may leave the
  // queue a moment later.
  expect(toast()).toBeUndefined();
  await expect.poll(() => queue().count()).toBe(0);
});

it('asks before a cancelled form loses its answers', async () => {
  await openNew();
  await text.fill('Plank');
  await press(SharedTermsTK.ActionCancel);
  // The first answer keeps the form, and cancelling again has to ask again.
  await press(ShellTK.DontLeaveLabel);
  expect(left()).toBe(false);
  await press(SharedTermsTK.ActionCancel);
  await press(ShellTK.LeaveLabel);
  await expect.poll(left).toBe(true);
});

it('tells the table around it what has changed, and leads back there', async () => {
  const updateItem = new Subject<{ item: object; trackBy: string }>();
  const updated = vi.fn();
  updateItem.subscribe(updated);
  // Starts again with a table around the screen. This one has no `seenItem`, which the screen has
  // to put up with.
  await startContent(platform, [{ provide: TableContainerManager, useValue: { updateItem } }]);
  // Inside a table the screen leaves by `backTo`, so the stub of `back` would notice nothing.
  const backTo = vi.spyOn(TestBed.inject(ShellNavigationService), 'backTo').mockReturnValue();
  const draft = await storeDraft('Plank');
  await openStored(draft);
  // On a small screen the trail leaves its room to others.
  await expect.poll(() => document.querySelector('kn-breadcrumbs')?.textContent).toContain(draft._seqId);
  await press('Send');
  // The empty object matches whatever route is passed; what counts is the relative step up.
  await expect.poll(() => backTo.mock.calls).toMatchObject([[['..'], {}]]);
  const item = expect.objectContaining({ id: draft.id, _state: 'Sent' }) as unknown;
  expect(updated).toHaveBeenCalledExactlyOnceWith({ item, trackBy: 'id' });
});
