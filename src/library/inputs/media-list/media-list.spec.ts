/*
 * Runs the media list in a real browser inside a small page that feeds its value back, as a form
 * would. The uploader hands its promises to the tests, so each test decides when a file moves on,
 * arrives or fails. From there the tests follow one upload through the rows on screen, the
 * control's value, the emitted progress and the calls to the store and the dialogs. Much of it is
 * about order: a file removed, refused or replaced while another one is still on its way.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { FileUploadProgress, FileUploader } from '@library/foundation/forms/file-uploader';
import { ModalService } from '@library/kit/modal/modal.service';
import { provideTranslateService } from '@ngx-translate/core';
import { FileData } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { MediaInputFile } from './media-input-file';
import { MediaList } from './media-list';

/**
 * The inside of one upload call: a test reports progress and settles the promise through it, and
 * reads from the signal whether the list gave the file up.
 */
interface Transfer {
  report: (progress: FileUploadProgress) => void;
  signal: AbortSignal;
  resolve: (result: { id?: string }) => void;
  reject: (error: Error) => void;
}

@Component({
  selector: 'kn-media-list-page',
  imports: [MediaList],
  template: `
    @if (isShown()) {
      <kn-media-list
        label="Photos"
        [control]="control"
        [value]="value()"
        [maxLength]="3"
        cameraRequired
        (valueChange)="value.set($event)"
        (progressChange)="progress.push($event)"
      />
    }
  `,
})
class MediaListPage {
  readonly control = new KnControl();
  readonly isShown = signal(true);
  /** Follows the list, as in a form. */
  readonly value = signal<FileData[] | undefined>(undefined);
  /**
   * Keeps each emitted list, so the last entry is the present state of the rows.
   */
  readonly progress: (readonly MediaInputFile[])[] = [];
}

describe('kn-media-list', () => {
  const stored = [
    { id: 's1', name: 'plan.pdf' },
    { id: 's2', name: 'quay.pdf' },
  ];

  // Sets the value before the first rendering, so the list starts with it. The transfers fill up
  // as uploads start and are keyed by file name, so names within one test have to differ.
  async function open(value?: FileData[]) {
    const transfers: Record<string, Transfer> = {};
    const uploader = {
      upload: vi.fn(
        (file: File, report: Transfer['report'], signal: AbortSignal) =>
          new Promise<{ id?: string }>((resolve, reject) => {
            // Nothing is settled here: an upload stays on its way until the test resolves or
            // rejects it.
            transfers[file.name] = { report, signal, resolve, reject };
          }),
      ),
      remove: vi.fn(async (_id: string) => undefined),
    };
    const openAlert = vi.fn(async (_data: { message: string }) => undefined);
    const openConfirm = vi.fn(async () => true);
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: FileUploader, useValue: uploader },
        { provide: ModalService, useValue: { openAlert, openConfirm } },
      ],
    });
    const fixture = TestBed.createComponent(MediaListPage);
    fixture.componentInstance.value.set(value);
    await fixture.whenStable();
    return { fixture, host: fixture.componentInstance, transfers, uploader, openAlert, openConfirm };
  }

  // The name doubles as the content, because a file of no bytes would be refused before its upload
  // starts.
  const files = (...names: string[]) => names.map((name) => new File([name], name, { type: 'text/plain' }));
  const choose = (...names: string[]) => userEvent.upload(page.getByLabelText('Photos'), files(...names));
  const names = () =>
    page
      .getByRole('listitem')
      .elements()
      .map((item) => item.querySelector('.name')?.textContent);
  const remove = (name: string) =>
    userEvent.click(page.getByRole('button', { name: `${SharedTermsTK.ActionRemove} ${name}` }));
  // Needs at least one emitted step; before that there is no last list to look into.
  const isBusy = ({ progress }: MediaListPage) => progress.at(-1)!.some(({ completed }) => !completed);

  it('uploads side by side, tells how far each file is, and keeps those that have arrived', async () => {
    const { host, transfers } = await open();
    await choose('a.jpg', 'b.jpg');
    expect(isBusy(host)).toBe(true);
    expect(host.control.dirty).toBe(true);
    // All 4 of 4 bytes are sent, yet the row stands at 95%: a file is complete when its promise
    // resolves, not when its last byte has left.
    transfers['a.jpg'].report({ done: 4, total: 4 });
    await expect.element(page.getByText('95%')).toBeVisible();

    transfers['b.jpg'].resolve({ id: '2' });
    await expect.poll(() => host.value()).toEqual([{ name: 'b.jpg', id: '2' }]);
    expect(isBusy(host)).toBe(true);
    // Held on to for the check below: the second arrival has to make a new array, not lengthen the
    // one the form already has.
    const earlier = host.value();
    transfers['a.jpg'].resolve({ id: '1' });
    // The value follows the order of arrival, 2 before 1, while the rows keep the order in which
    // the files were chosen.
    await expect.poll(() => host.value()?.map(({ id }) => id)).toEqual(['2', '1']);
    expect(isBusy(host)).toBe(false);
    expect(earlier).toHaveLength(1);
    // Nobody taps the wrong file because the list has moved.
    expect(names()).toEqual(['a.jpg', 'b.jpg']);
  });

  it('shows the files beside an empty item, which stays', async () => {
    const { host } = await open([null, ...stored] as FileData[]);
    expect(names()).toEqual(['plan.pdf', 'quay.pdf']);
    await remove('quay.pdf');
    // The empty item gets no row, but removing a file must not tidy it out of the value either.
    expect(host.value()).toEqual([null, stored[0]]);
  });

  it('gives up what stands in the form only when the user means it', async () => {
    const { host, uploader, openConfirm } = await open(stored);
    // Answers the first question with no; the second falls back to the default yes.
    openConfirm.mockResolvedValueOnce(false);
    await remove('plan.pdf');
    await expect.poll(() => openConfirm.mock.calls.length).toBe(1);
    expect([names(), host.control.dirty, uploader.remove.mock.calls]).toEqual([
      ['plan.pdf', 'quay.pdf'],
      false,
      [],
    ]);
    await remove('plan.pdf');
    await expect.poll(names).toEqual(['quay.pdf']);
  });

  it('never takes back a file that was removed on its way', async () => {
    const { host, transfers, uploader, openAlert, openConfirm } = await open();
    await choose('a.jpg', 'b.jpg');
    await remove('a.jpg');
    expect(openConfirm).not.toHaveBeenCalled();
    expect(transfers['a.jpg'].signal.aborted).toBe(true);
    // An abort can come too late, when the file is already stored. Its id then has to go back to
    // the store for removal, or the file would stay there with no value naming it.
    transfers['a.jpg'].resolve({ id: '1' });
    transfers['b.jpg'].resolve({ id: '2' });
    await expect.poll(() => host.value()).toEqual([{ name: 'b.jpg', id: '2' }]);
    expect(uploader.remove.mock.calls).toEqual([['1']]);
    expect([names(), isBusy(host), openAlert.mock.calls.length]).toEqual([['b.jpg'], false, 0]);
  });

  it('drops what fails, also without an id, and names it once', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const { host, transfers, openAlert } = await open();
    await choose('a.jpg', 'b.jpg', 'c.jpg');
    transfers['a.jpg'].reject(new Error('offline'));
    // An upload that resolves without an id counts as failed, since the value would have nothing
    // to find the file by.
    transfers['b.jpg'].resolve({});
    transfers['c.jpg'].resolve({ id: '3' });
    await expect.poll(() => openAlert.mock.calls.length).toBe(1);
    // Both failures fall into the 200 ms that are waited before an alert, and share a reason, so
    // one message names both. The dots of the names come out as character references.
    expect(openAlert.mock.calls[0][0].message).toBe(
      `${CommonTK.UploadErrorFailedToUploadMessage}\n\na&#46;jpg\n\nb&#46;jpg`,
    );
    expect([host.value()?.length, names(), isBusy(host)]).toEqual([1, ['c.jpg'], false]);
  });

  it('takes only as many files as still fit, and names the others', async () => {
    const { uploader, openAlert } = await open(stored);
    await choose('a.jpg', 'b.jpg', 'c.jpg');
    // Two stored files leave one place of three. The first file takes it as soon as its upload
    // starts, so the limit already holds for the second and third of the same choice.
    expect(uploader.upload).toHaveBeenCalledOnce();
    await expect.poll(() => openAlert.mock.calls.length).toBe(1);
    expect(openAlert.mock.calls[0][0].message).toBe(
      `${CommonTK.UploadErrorTooManyFilesMessage}\n\nb&#46;jpg\n\nc&#46;jpg`,
    );
    // The third file is still on its way and fills the list all the same.
    await expect.element(page.getByLabelText('Photos')).toBeDisabled();
    await remove('plan.pdf');
    await expect.element(page.getByLabelText('Photos')).toBeEnabled();
  });

  it('lets a removed file go even when the store keeps it', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const { host, uploader } = await open(stored);
    const seen: unknown[] = [];
    uploader.remove.mockImplementation(async () => {
      // Notes what the control holds at the moment the store is asked: the file must have left the
      // value by then, so a failing store can't bring it back.
      seen.push(host.control.value);
      throw new Error('offline');
    });
    await remove('plan.pdf');
    await expect.poll(names).toEqual(['quay.pdf']);
    await remove('quay.pdf');
    await expect.poll(names).toEqual([]);
    expect(seen).toEqual([[stored[1]], null]);
    expect(host.value()).toBeUndefined();
    // The array is shared by the tests of this block, so a removal that changed it in place would
    // spoil the next one.
    expect(stored).toHaveLength(2);
  });

  it('follows a value from outside without losing what is on its way', async () => {
    const { host, transfers } = await open(stored);
    await choose('a.jpg');
    // Replaces both stored files from outside. The row of the unfinished upload stays, and its
    // file joins the new value on arrival.
    host.value.set([{ id: 's3', name: 'crane.pdf' }]);
    await expect.poll(names).toEqual(['crane.pdf', 'a.jpg']);
    transfers['a.jpg'].resolve({ id: '1' });
    await expect.poll(() => host.value()?.map(({ id }) => id)).toEqual(['s3', '1']);
    // By now the upload is completed, so its row depends on the value and goes with it.
    host.control.setValue(null);
    await expect.poll(names).toEqual([]);
  });

  it('lets the form ask before a photo on its way is left, and ends its upload then', async () => {
    const { fixture, host, transfers, uploader } = await open();
    await userEvent.upload(page.getByLabelText(CommonTK.CameraCaptureActionTakePhoto), files('a.jpg'));
    // The control has no value yet; being dirty is the one sign by which a form can tell that
    // something would be lost.
    expect(host.control.dirty).toBe(true);
    // Destroys the list, which ends the uploads it started for itself.
    host.isShown.set(false);
    await fixture.whenStable();
    expect(transfers['a.jpg'].signal.aborted).toBe(true);
    transfers['a.jpg'].resolve({ id: '1' });
    await expect.poll(() => uploader.remove.mock.calls).toEqual([['1']]);
    expect(host.control.value).toBeUndefined();
  });
});
