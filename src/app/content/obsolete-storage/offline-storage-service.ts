/*
 * Keeps submissions in three IndexedDB stores: records and their infos under the id of the record,
 * the bytes of attachments under the id of the file. The info ties them together, as it lists the
 * attachments and is what `listForms` goes by. Whoever changes an info reads it, changes it and
 * writes it back under a lock for that id, and what belongs together is written in one
 * transaction. `init` should come before other use; without it each access warns but goes on.
 */
import { InjectionToken, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { Definition, FormData, KnError, UploadProgress, UserContext, generateUUID } from '@sdk';
import { openDB } from 'idb';
import { Observable, defer, lastValueFrom, toArray } from 'rxjs';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';

export interface StoredAttachment {
  id: string;
  name: string;
  type: string;
  size: number;
  /** Of the file. */
  lastModifiedDate: Date;
  uploadedDate?: Date;
}

export interface SubmissionInfo {
  id: string;
  attachments: StoredAttachment[];
  preview: boolean;
  definition?: Definition;
  lastModifiedDate?: Date;
  lastModifiedBy?: string;
  uploadedDate?: Date;
}

const [forms, metadata, attachments] = ['forms', 'metadata', 'attachments'];

/** Where earlier versions kept submissions; `OfflineQueue` has taken its place. Nobody asks for it any more. */
export class OfflineStorageService {
  initialized = false;

  /**
   * `inject` in a field means that the service can only be constructed where Angular allows
   * injection, as in the factory of the token below. The stores have no key path, so each `put`
   * has to name its key.
   */
  private readonly wrapper = new LocalDbWrapper(inject(ErrorService), () =>
    openDB(`kn-forms-${this.projectId}`, 1, {
      upgrade: (database) =>
        [forms, metadata, attachments].forEach((store) => database.createObjectStore(store)),
    }),
  );
  /**
   * An id has an entry here just as long as somebody holds the lock on its info; those who wait do
   * so on its promise.
   */
  private readonly locks = new Map<string, PromiseWithResolvers<void>>();

  constructor(
    readonly projectId: string,
    readonly preview: boolean,
  ) {
    console.warn('OfflineStorageService is obsolete. Look at OfflineQueue in veldra');
  }

  async init(): Promise<void> {
    if (this.initialized) return;
    // The number is dropped; what matters is that the database answers. If it fails, `initialized`
    // stays false and another call tries again.
    await this.wrapper.count(forms);
    this.initialized = true;
  }

  get(id: string): Promise<FormData | undefined> {
    return this.db.get(forms, id);
  }

  delete(id: string): Promise<void> {
    return this.db.delete(forms, id);
  }

  /** Emits the record once it is stored. */
  save(
    formData: FormData,
    definition: Definition,
    context?: { user?: Partial<UserContext> },
  ): Observable<FormData> {
    // Nothing is checked or written before somebody subscribes, and each subscription saves again.
    // What is thrown inside reaches the subscriber as an error.
    return defer(async () => {
      if (!formData) throw new KnError('Form data undefined');
      const { id } = formData;
      if (!id) throw new KnError('Form data.id undefined');
      if (!formData._definitionIdentifier) throw new KnError('Form data._definitionIdentifier undefined');
      const lastModifiedBy = nameOf(context?.user);
      // The default applies when no info exists yet. An existing one keeps its attachments, so
      // files may be stored before or after their form.
      await this.withFormInfo(id, async (info = this.createInfo(id)) => {
        // Without a name the key is left out altogether, so that the spread below does not replace
        // a former name with undefined.
        const change = {
          definition,
          lastModifiedDate: new Date(),
          ...(lastModifiedBy && { lastModifiedBy }),
        };
        await this.putTogether([forms, id, formData], [metadata, id, { ...info, ...change }]);
      });
      return formData;
    });
  }

  /**
   * Goes by the infos, so a key with attachments but no saved form is listed, too. `toArray` gives
   * an empty list where `lastValueFrom` would otherwise reject for want of a value.
   */
  listForms(): Promise<string[]> {
    return lastValueFrom(this.db.getKeys<string>(metadata).pipe(toArray()));
  }

  getFormInfo(id: string): Promise<SubmissionInfo | undefined> {
    return this.db.get(metadata, id);
  }

  async saveFormInfo(id: string, info: SubmissionInfo): Promise<void> {
    await this.db.put(metadata, info, id);
  }

  deleteFormInfo(id: string): Promise<void> {
    return this.db.delete(metadata, id);
  }

  /** Until it is unlocked, everybody else who wants to change the info waits. */
  async lockFormInfo(id: string): Promise<SubmissionInfo | undefined> {
    // An unlock wakes all who wait, but only the first finds the entry gone; the others see its
    // new lock and wait again. Nothing may be awaited between this last look and the `set` below,
    // or two could enter at once.
    for (let lock = this.locks.get(id); lock; lock = this.locks.get(id)) await lock.promise;
    this.locks.set(id, Promise.withResolvers());
    try {
      return await this.getFormInfo(id);
    } catch (error) {
      // The caller gets no info to work with and so will not unlock; without this, the id would
      // stay locked.
      this.unlockFormInfo(id);
      throw error;
    }
  }

  /**
   * Does not ask who holds the lock, so only the holder may call it. For an id that is not locked
   * it does nothing.
   */
  unlockFormInfo(id: string): void {
    const lock = this.locks.get(id);
    this.locks.delete(id);
    lock?.resolve();
  }

  /**
   * The lock is released whether `work` succeeds or fails. `work` gets undefined when there is no
   * info, and must not lock the same id again, since it would wait for itself; `saveFormInfo`
   * takes no lock and can be used inside.
   */
  async withFormInfo<T>(id: string, work: (info?: SubmissionInfo) => Promise<T>): Promise<T> {
    const info = await this.lockFormInfo(id);
    try {
      return await work(info);
    } finally {
      this.unlockFormInfo(id);
    }
  }

  async saveAttachment(
    file: File,
    dataId: string,
    fileId = generateUUID(),
    onProgress?: (progress: UploadProgress) => void,
    signal?: AbortSignal,
  ): Promise<UploadProgress & { id: string }> {
    signal?.throwIfAborted();
    // Read before the lock is taken, so a large file does not hold up other changes to the info,
    // and a failed or aborted read leaves nothing stored.
    const bytes = await readBytes(file, onProgress, signal);
    const { name, type, size, lastModified } = file;
    const entry = { id: fileId, name, type, size, lastModifiedDate: new Date(lastModified) };
    await this.withFormInfo(dataId, async (info = this.createInfo(dataId)) => {
      const change = { attachments: [...info.attachments, entry] };
      await this.putTogether([attachments, fileId, bytes], [metadata, dataId, { ...info, ...change }]);
    });
    const progress = { done: size, total: size };
    // Comes after the transaction, so the last report means that the file is stored and not merely
    // read.
    onProgress?.(progress);
    return { id: fileId, ...progress };
  }

  /**
   * The info decides what exists: bytes that it does not list are not handed out. Name, type and
   * date come from there as well, since the store holds bare bytes.
   */
  async getAttachment(dataId: string, fileId: string): Promise<File> {
    const info = await this.getFormInfo(dataId);
    if (!info) throw new KnError(`Form missing for key ${dataId}`);
    const entry = info.attachments.find(({ id }) => id === fileId);
    if (!entry) throw new KnError(`Attachment ${fileId} info missing in form ${dataId}`);
    const bytes = await this.db.get<ArrayBuffer>(attachments, fileId);
    if (!bytes) throw new KnError(`Missing data for attachment ${fileId}`);
    const { name, type, lastModifiedDate } = entry;
    return new File([bytes], name, { type, lastModified: lastModifiedDate.getTime() });
  }

  /** The bytes go in any case. */
  async deleteAttachment(dataId: string, fileId: string, save = true): Promise<void> {
    await this.withFormInfo(dataId, async (info) => {
      await this.db.delete(attachments, fileId);
      if (!info) throw new KnError(`Form missing for key${dataId}`);
      const left = info.attachments.filter(({ id }) => id !== fileId);
      // Equal lengths mean that the filter removed nothing, so the info never listed this file.
      if (left.length === info.attachments.length) {
        throw new KnError(`Attachment ${fileId} info missing in form${dataId}`);
      }
      // Callers that are about to delete the whole info pass false; the entry then stays listed
      // until they do.
      if (save) await this.saveFormInfo(dataId, { ...info, attachments: left });
    });
  }

  private get db(): LocalDbWrapper {
    if (!this.initialized) console.warn('OfflineStorageService used before its initialization!');
    return this.wrapper;
  }

  private createInfo(id: string): SubmissionInfo {
    return { id, attachments: [], preview: this.preview };
  }

  /** All of it or nothing. */
  private async putTogether(...entries: [store: string, key: string, value: unknown][]): Promise<void> {
    // One transaction spans all the stores involved, so an info never lists a file whose bytes
    // failed to be written, nor the other way round.
    await this.db.tx(
      entries.map(([store]) => store),
      (transaction) =>
        Promise.all(entries.map(([store, key, value]) => transaction.objectStore(store).put(value, key))),
      'readwrite',
    );
  }
}

/** Of the project that is open when it is first asked for. */
export const OfflineStorage = new InjectionToken<OfflineStorageService>('OfflineStorage', {
  factory: () => {
    const { projectId, preview } = inject(Config).korvane;
    return new OfflineStorageService(projectId, preview);
  },
});

/**
 * Both names are needed: Ada and Archer give "Ada Archer", while a user with only one of them
 * appears under the username. Without a user the result is undefined.
 */
function nameOf({ firstName, lastName, username }: Partial<UserContext> = {}): string | undefined {
  return firstName && lastName ? `${firstName} ${lastName}` : username;
}

/**
 * Wraps a `FileReader` instead of using `file.arrayBuffer()`, which offers neither progress nor a
 * way to abort.
 */
function readBytes(
  file: File,
  onProgress?: (progress: UploadProgress) => void,
  signal?: AbortSignal,
): Promise<ArrayBuffer> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onprogress = ({ loaded: done }) => onProgress?.({ done, total: file.size });
    reader.onload = () => resolve(reader.result as ArrayBuffer);
    reader.onerror = () => reject(reader.error);
    reader.onabort = () => reject(new Error('Upload attachment aborted'));
    // `abort` makes the reader call `onabort`, which rejects the promise. Once the file is read,
    // the promise is settled and a late signal changes nothing.
    signal?.addEventListener('abort', () => reader.abort(), { once: true });
    reader.readAsArrayBuffer(file);
  });
}
