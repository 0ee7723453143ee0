/*
 * Runs the old storage and the queue above it against a real IndexedDB and a test platform. Each
 * test starts with the database deleted and both services built anew, so records and locks of one
 * test never reach the next. The tests follow a submission from saving through upload to deletion,
 * then the old uploader, refused records, and what remains after failures.
 */
import { TestBed } from '@angular/core/testing';
import { Client, Definition, FormData } from '@sdk';
import { KnFormOfflineUploader } from '@library/foundation/forms/kn-form-offline-uploader';
import { deleteDB } from 'idb';
import { lastValueFrom } from 'rxjs';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { createIncident, createPhoto } from '../testing/incidents';
import { OwnPlatform } from '../testing/own-platform';
import { startContent } from '../testing/signed-in';
import { OfflineQueueService } from './offline-queue-service';
import { OfflineStorage, OfflineStorageService } from './offline-storage-service';

const form = { identifier: 'incident-report', bucket: 'incidents' } as Definition;
const user = { username: 'admin', firstName: 'Ada', lastName: 'Archer' };

let platform: OwnPlatform;
let storage: OfflineStorageService;
let queue: OfflineQueueService;

/**
 * `save` returns an Observable that does nothing until somebody subscribes; `lastValueFrom` does
 * that and passes errors on as rejections.
 */
const save = (record: FormData) => lastValueFrom(storage.save(record, form, { user }));

beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  await deleteDB('kn-forms-harbour');
  await startContent(platform);
  storage = TestBed.inject(OfflineStorage);
  queue = new OfflineQueueService(TestBed.inject(Client), storage);
  await storage.init();
});
afterEach(() => {
  // Closes the database.
  dispatchEvent(new Event('pagehide'));
  dispatchEvent(new Event('pageshow'));
});

it('keeps a submission with its files until it is sent and deleted', async () => {
  const incident = createIncident({ photos: [{ id: 'plank', name: 'plank.png' }] });
  const { id } = incident;
  // All three change the same info at once, so this also tests the lock: without it, one would
  // overwrite the attachment that another has just added. Who finishes first is open, hence the
  // sorting of the names below.
  await Promise.all([
    storage.saveAttachment(createPhoto(), id, 'plank'),
    save(incident),
    storage.saveAttachment(createPhoto('rope.png', 500), id, 'rope'),
  ]);
  const [{ info, data }] = await queue.list();
  expect(data).toEqual(incident);
  expect(info).toMatchObject({ id, definition: form, preview: false, lastModifiedBy: 'Ada Archer' });
  expect(info?.attachments.map(({ name }) => name).sort()).toEqual(['plank.png', 'rope.png']);

  const sent = await queue.upload(id);
  // 1000 bytes of the plank and 500 of the rope make 1500.
  expect(sent).toMatchObject({ total: 1500, done: 1500, uploadedDate: expect.any(Date) });
  expect(await platform.getIncident(id)).toMatchObject({ title: incident['title'] });
  expect(await Promise.all(['plank', 'rope'].map((file) => platform.getFileSize(file)))).toEqual([1000, 500]);
  expect((await storage.getFormInfo(id))?.uploadedDate).toBeDefined();

  const network = vi.spyOn(window, 'fetch');
  // Both files have their `uploadedDate` by now and the data is left out, so nothing is pending:
  // the totals are 0 and no request goes out.
  expect(await queue.upload(id, undefined, undefined, false)).toMatchObject({ total: 0, done: 0 });
  expect(network).not.toHaveBeenCalled();

  await queue.delete(id);
  expect(await queue.list()).toEqual([]);
  await expect(storage.getAttachment(id, 'rope')).rejects.toThrow(`Form missing for key ${id}`);
});

it('keeps the files of a form whose host still brings the old uploader', async () => {
  const uploader = new KnFormOfflineUploader(storage, '7');
  const report = vi.fn();
  const { id } = await uploader.upload(createPhoto(), report);
  expect(report).toHaveBeenLastCalledWith({ done: 1000, total: 1000 });
  // No form was saved under this key; storing the file created the info through which it is found
  // here.
  expect((await storage.getAttachment('7', id)).size).toBe(1000);
  expect(await uploader.getUrl()).toBeNull();
});

it('stores nothing that could not be found again', async () => {
  await expect(save({})).rejects.toThrow('Form data.id undefined');
  await expect(save({ id: '7' })).rejects.toThrow('Form data._definitionIdentifier undefined');
  expect(await storage.get('7')).toBeUndefined();
});

it('holds nobody up after a failure, and keeps nothing half', async () => {
  // Only the first call fails. It does so while the info is locked, so the calls below would hang
  // if the lock were not released.
  vi.spyOn(LocalDbWrapper.prototype, 'tx').mockRejectedValueOnce(new Error('The disk is full'));
  await expect(storage.saveAttachment(createPhoto(), '7', 'plank')).rejects.toThrow('full');
  await expect(storage.deleteAttachment('7', 'plank')).rejects.toThrow('Form missing for key7');
  const abort = new AbortController();
  // The call has already begun to read when it returns its promise, so the abort reaches the
  // reader and not the check at the start.
  const aborted = storage.saveAttachment(createPhoto(), '7', 'plank', undefined, abort.signal);
  abort.abort();
  await expect(aborted).rejects.toThrow('Upload attachment aborted');
  await storage.saveAttachment(createPhoto(), '7', 'rope');
  expect((await storage.getFormInfo('7'))?.attachments).toMatchObject([{ id: 'rope' }]);
});
