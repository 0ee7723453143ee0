/*
 * Drives the uploader through the application's queue against a platform that runs locally, and
 * checks what becomes of a chosen file. It is sent and marked `Uploaded`, waits as `Pending`, or
 * leaves the queue again because the platform refuses it. The tests steer this by what
 * `navigator.onLine` says and by faults that the platform is told to produce. One platform serves
 * them all, while the content is started anew for each.
 */
import { TestBed } from '@angular/core/testing';
import { SessionEnd } from '@app/core/session/session-end';
import { Client, FormDataClient, generateUUID } from '@sdk';
import { webPage } from '@sdk/testing/local-platform';
import { losePatience } from '@sdk/testing/lose-patience';
import { MockInstance } from 'vitest';
import { createPhoto } from '../testing/incidents';
import { OwnPlatform } from '../testing/own-platform';
import { startContent } from '../testing/signed-in';
import { OfflineQueue } from './offline-queue';
import { ShellFormFileUploader } from './shell-form-file-uploader';

/**
 * The requests that the faults below apply to.
 */
const files = 'form-data/_files';

let platform: OwnPlatform;
let dataId: string;
let online: MockInstance<() => boolean>;

beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  await startContent(platform);
  // A new submission for each test, so that `storedStates` lists no files of an earlier one.
  dataId = generateUUID();
  // The uploader warns of each failed sending, and these tests cause such failures on purpose.
  vi.spyOn(console, 'warn').mockReturnValue();
  // The machine that runs the tests may have no network; the platform is on it.
  online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true);
});

/**
 * Each call gives another uploader, but all of a test share the queue and `dataId`: their files
 * gather under one submission.
 */
function createUploader(): ShellFormFileUploader {
  const options = { projectId: 'harbour', preview: false, bucket: 'incidents' };
  const client = new FormDataClient(TestBed.inject(Client), options);
  return new ShellFormFileUploader(client, TestBed.inject(OfflineQueue), dataId);
}

const storedStates = async () =>
  (await TestBed.inject(OfflineQueue).getFileInfos(dataId)).map(({ id, state }) => [id, state]);

it('stores a file and sends it at once', async () => {
  const progress = vi.fn();
  const { id } = await createUploader().upload(createPhoto(), progress);
  // Storing counts as a fifth: 0.2 * 1000 = 200. Sending adds the rest, 200 + 0.8 * 1000 = 1000.
  expect(progress).toHaveBeenNthCalledWith(1, { done: 200, total: 1000 });
  expect(progress).toHaveBeenLastCalledWith({ done: 1000, total: 1000 });
  expect(await platform.getFileSize(id)).toBe(1000);
  expect(await storedStates()).toEqual([[id, 'Uploaded']]);
});

it('lets a file wait for its submission without a network, also with one that only seems to be there', async () => {
  online.mockReturnValue(false);
  const first = await createUploader().upload(createPhoto());
  online.mockReturnValue(true);
  const stored = [first];
  // A cut connection, and a web page in place of the platform's answer. Even with status 403 such
  // a page is no refusal by the platform, so the file must stay.
  for (const fault of [{ drop: 'halfway' }, webPage(), webPage(403)]) {
    await platform.failWhile(files, fault, async () => {
      stored.push(await createUploader().upload(createPhoto()));
    });
  }
  // The files are listed by identifier and not in the order of uploading, hence the sorting.
  expect(await storedStates()).toEqual(stored.map(({ id }) => [id, 'Pending']).sort());
});

it('lets a file wait that was added after the session had ended, when the user stays to finish', async () => {
  // The `false` plays the user who stays instead of signing out.
  const logout = vi.spyOn(TestBed.inject(SessionEnd), 'logout').mockResolvedValue(false);
  await TestBed.inject(Client).setRefreshToken(null);
  TestBed.inject(Client).token = null;
  const { id } = await createUploader().upload(createPhoto());
  expect(logout).toHaveBeenCalled();
  expect(await storedStates()).toEqual([[id, 'Pending']]);
});

it('shows a file that waits, under its name and as nothing that runs', async () => {
  online.mockReturnValue(false);
  const uploader = createUploader();
  const page = new File(['<script>alert()</script>'], 'a.html', { type: 'text/html' });
  // The photo keeps its type; the page must come back as mere bytes and not as `text/html`.
  for (const [file, type] of [
    [createPhoto(), 'image/png'],
    [page, 'application/octet-stream'],
  ] as const) {
    const { id } = await uploader.upload(file);
    const stored = await (await fetch(await uploader.getUrl(id))).blob();
    expect([stored.type, stored.size]).toEqual([type, file.size]);
  }
});

it('opens a file that the platform has from there, unless the application shows it itself', async () => {
  const uploader = createUploader();
  const notes = new File(['Windy'], 'notes.txt', { type: 'text/plain' });
  const [photo, text] = [await uploader.upload(createPhoto()), await uploader.upload(notes)];
  // Tells the platform's address from a `blob:` one, which is made from the stored copy.
  const remote = new RegExp(`^http.*/${text.id}\\?_dlt=`);
  expect(await uploader.getUrl(photo.id)).toMatch(/^blob:/);
  expect(await uploader.getUrl(text.id)).toMatch(remote);
  // The copy in the queue outlives the upload, so the text can still be opened without a network.
  online.mockReturnValue(false);
  expect(await uploader.getUrl(text.id)).toMatch(/^blob:/);
  // With the copy gone, `getUrl` falls back to the platform's address, although the network is
  // still away.
  await TestBed.inject(OfflineQueue).deleteAttachment(dataId, text.id);
  expect(await uploader.getUrl(text.id), 'once its form is sent').toMatch(remote);
});

it('does not wait for a network that swallows the file, however large it is', async () => {
  losePatience(200);
  const photo = new File([new Uint8Array(100_000)], 'pier.png', { type: 'image/png' });
  // The answer takes far longer than the shortened patience, so the sending is given up; that is
  // no refusal, and the file waits.
  await platform.failWhile(files, { delay: 2000 }, async () => {
    const { id } = await createUploader().upload(photo);
    expect(await storedStates()).toEqual([[id, 'Pending']]);
  });
});

it('says when the platform refuses a file, and does not keep it', async () => {
  const document = new File(['x'], 'tool.exe', { type: 'application/x-msdownload' });
  // This refusal comes from the platform itself. Waiting would not help, so the file is deleted
  // before the error is passed on.
  await expect(createUploader().upload(document)).rejects.toMatchObject({ code: 415 });
  expect(await storedStates()).toEqual([]);
});

it('stops when the user takes the file out again', async () => {
  const controller = new AbortController();
  await platform.cause(files, { delay: 200 });
  // The first progress is reported once the file is stored. Aborting there meets the check that
  // follows, before anything is sent.
  const upload = createUploader().upload(createPhoto(), () => controller.abort(), controller.signal);
  await expect(upload).rejects.toMatchObject({ name: 'AbortError' });
});
