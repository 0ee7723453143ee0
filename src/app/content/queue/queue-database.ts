import { ErrorService } from '@app/core/errors/error-service';
import { FormData } from '@sdk';
import { openDB } from 'idb';
import { LocalDbWrapper, Transaction } from '../local-db/local-db-wrapper';
import { OfflineFileInfo, OfflineFileState, OfflineFormInfo } from './offline-form-info';
import { isSameSubmission, repeatsStep } from './same-submission';

/** Only a submission with an identifier can be queued. */
export type QueuedData = FormData & { id: string };

export type QueuedForm = OfflineFormInfo & { data?: QueuedData };

const storeNames = ['FormData', 'FormMeta', 'Files', 'FileMeta'];

/** Records and bytes lie under their identifiers, `fileMeta` under those of the submission and the file. */
function openStores(transaction: Transaction) {
  const [data, meta, files, fileMeta] = storeNames.map((name) => transaction.objectStore(name));
  return { data, meta, files, fileMeta };
}
type Stores = ReturnType<typeof openStores>;

const fileKey = (dataId: string, fileId: string) => `${dataId}:${fileId}`;
const fileKeysOf = (dataId: string) => IDBKeyRange.bound(`${dataId}:`, `${dataId}:\uffff`);

/**
 * What one user has queued for one project. Work that has begun on it stays with it, also when the user signs
 * out meanwhile. Every change happens whole or not at all.
 */
export class QueueDatabase {
  private readonly wrapper: LocalDbWrapper;

  constructor(
    readonly name: string,
    errors: ErrorService,
  ) {
    this.wrapper = new LocalDbWrapper(errors, () =>
      openDB(name, 1, {
        upgrade: (database) => storeNames.forEach((store) => database.createObjectStore(store)),
      }),
    );
  }

  count(): Promise<number> {
    return this.run(({ meta }) => meta.count());
  }

  list(): Promise<QueuedForm[]> {
    return this.run(async ({ data, meta }) => {
      const [infos, records]: [OfflineFormInfo[], QueuedData[]] = await Promise.all([
        meta.getAll(),
        data.getAll(),
      ]);
      const found = new Map(records.map((record) => [record.id, record]));
      return infos.map((info) => ({ ...info, data: found.get(info.id) }));
    });
  }

  getData(dataId: string): Promise<QueuedData | undefined> {
    return this.run(({ data }) => data.get(dataId));
  }

  getFormInfo(dataId: string): Promise<OfflineFormInfo | undefined> {
    return this.run(({ meta }) => meta.get(dataId));
  }

  getFileInfos(dataId: string): Promise<OfflineFileInfo[]> {
    return this.run(({ fileMeta }) => fileMeta.getAll(fileKeysOf(dataId)));
  }

  getFileInfo(dataId: string, fileId: string): Promise<OfflineFileInfo | undefined> {
    return this.run(({ fileMeta }) => fileMeta.get(fileKey(dataId, fileId)));
  }

  /** With its name, and as what was chosen. */
  getFile(dataId: string, fileId: string): Promise<File | undefined> {
    return this.run(async ({ files, fileMeta }) => {
      const info: OfflineFileInfo | undefined = await fileMeta.get(fileKey(dataId, fileId));
      const bytes: ArrayBuffer | undefined = info && (await files.get(fileId));
      return info && bytes && new File([bytes], info.name, info.properties);
    });
  }

  getBytes(fileId: string): Promise<ArrayBuffer | undefined> {
    return this.run(({ files }) => files.get(fileId));
  }

  async saveFile(dataId: string, info: OfflineFileInfo, bytes: ArrayBuffer): Promise<void> {
    await this.change(async ({ files, fileMeta }) => {
      await files.put(bytes, info.id);
      await fileMeta.put(info, fileKey(dataId, info.id));
    });
  }

  async markFileUploaded(dataId: string, fileId: string): Promise<void> {
    await this.change(async ({ fileMeta }) => {
      const key = fileKey(dataId, fileId);
      const info: OfflineFileInfo | undefined = await fileMeta.get(key);
      if (info) await fileMeta.put({ ...info, state: OfflineFileState.Uploaded }, key);
    });
  }

  async deleteFile(dataId: string, fileId: string): Promise<void> {
    await this.change(({ files, fileMeta }) =>
      Promise.all([files.delete(fileId), fileMeta.delete(fileKey(dataId, fileId))]),
    );
  }

  /**
   * A submission that is saved again keeps what was first known of it, but for its status and its form: it may have
   * been corrected in a later version. Where something else waits than the `origin`, that stays and is given back.
   */
  save(record: QueuedData, described: OfflineFormInfo, origin?: FormData): Promise<QueuedData | undefined> {
    const { id } = record;
    return this.change(async ({ data, meta, fileMeta }) => {
      const waiting: QueuedData | undefined = await data.get(id);
      if (origin && waiting && !isSameSubmission(waiting, origin)) return waiting;
      const stored: OfflineFormInfo | undefined = await meta.get(id);
      const sizes = ((await fileMeta.getAll(fileKeysOf(id))) as OfflineFileInfo[]).map(({ size }) => size);
      const size = sizes.reduce((sum, one) => sum + one, JSON.stringify(record).length);
      const { form, status } = described;
      const info = { ...described, ...stored, form, status, size, refusal: undefined };
      await data.put(record, id);
      await meta.put(info, id);
      return undefined;
    });
  }

  async find(dataId: string): Promise<QueuedForm | undefined> {
    return this.run(async ({ data, meta }) => {
      const [info, record] = (await Promise.all([meta.get(dataId), data.get(dataId)])) as [
        OfflineFormInfo | undefined,
        QueuedData | undefined,
      ];
      return info && { ...info, data: record };
    });
  }

  /** Puts the former submission, or none, in the place of this one; not where others have come there. */
  withdraw(record: QueuedData, former?: QueuedForm): Promise<boolean> {
    return this.change(async (stores) => {
      const present: QueuedData | undefined = await stores.data.get(record.id);
      if (!present || !isSameSubmission(present, record)) return false;
      if (former) {
        const { data, ...info } = former;
        await Promise.all([stores.data.put(data, record.id), stores.meta.put(info, record.id)]);
      } else await deleteForm(stores, record.id);
      return true;
    });
  }

  /** Tells whether the submission was there. */
  delete(dataId: string): Promise<boolean> {
    return this.change(async (stores) => {
      if (!(await stores.meta.getKey(dataId))) return false;
      await deleteForm(stores, dataId);
      return true;
    });
  }

  /** Remembers what is about to be sent, so that it can be recognised when its answer gets lost. */
  async noteSending(record: QueuedData): Promise<void> {
    await this.change(async ({ meta }) => {
      const info: OfflineFormInfo | undefined = await meta.get(record.id);
      if (!info) return;
      const others = (info.sent ?? []).filter((sent) => !isSameSubmission(sent, record));
      await meta.put({ ...info, sent: [...others, record] }, record.id);
    });
  }

  /** Notes how the platform has answered; the submission itself stays as it is. */
  async noteAnswer(
    dataId: string,
    answer: Partial<Pick<OfflineFormInfo, 'refusal' | 'status'>>,
  ): Promise<void> {
    await this.change(async ({ meta }) => {
      const info: OfflineFormInfo | undefined = await meta.get(dataId);
      if (info) await meta.put({ ...info, ...answer }, dataId);
    });
  }

  /**
   * The platform has stored `sent` as `saved`. What was entered since then stays in the queue, and goes on from the
   * revision that the platform holds. Only a correction does not: it has come too late.
   */
  async finish(sent: QueuedData, saved: FormData): Promise<void> {
    await this.change(async (stores) => {
      const present: QueuedData | undefined = await stores.data.get(sent.id);
      if (!present) return;
      if (isSameSubmission(present, sent)) return deleteForm(stores, sent.id, JSON.stringify(sent));
      if (!repeatsStep(present, sent)) await stores.data.put({ ...present, _rev: saved._rev }, sent.id);
    });
  }

  /** Deletes the files, stored before a moment, of submissions that are neither queued nor among those to spare. */
  async prune(spared: ReadonlySet<string>, before: Date): Promise<void> {
    await this.change(async ({ meta, files, fileMeta }) => {
      const kept = new Set([...spared, ...((await meta.getAllKeys()) as string[])]);
      const [keys, infos] = (await Promise.all([fileMeta.getAllKeys(), fileMeta.getAll()])) as [
        string[],
        OfflineFileInfo[],
      ];
      const orphans = keys.filter((key, at) => infos[at].storedAt < before && !kept.has(key.split(':')[0]));
      await Promise.all(
        orphans.flatMap((key) => [files.delete(key.slice(key.indexOf(':') + 1)), fileMeta.delete(key)]),
      );
    });
  }

  private run<T>(work: (stores: Stores) => Promise<T>, mode?: IDBTransactionMode): Promise<T> {
    return this.wrapper.tx(storeNames, (transaction) => work(openStores(transaction)), mode);
  }

  private change<T>(work: (stores: Stores) => Promise<T>): Promise<T> {
    return this.run(work, 'readwrite');
  }
}

/** Files that the text does not name stay: a form that is open in another window may be about to. */
async function deleteForm(
  { data, meta, files, fileMeta }: Stores,
  dataId: string,
  text?: string,
): Promise<void> {
  const infos: OfflineFileInfo[] = await fileMeta.getAll(fileKeysOf(dataId));
  const done = infos.filter(({ id }) => !text || text.includes(id));
  await Promise.all([
    ...done.flatMap(({ id }) => [files.delete(id), fileMeta.delete(fileKey(dataId, id))]),
    data.delete(dataId),
    meta.delete(dataId),
  ]);
}
