import { Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { Authentication } from '@app/core/session/auth-service';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { PageLife } from '@library/foundation/device/page-life';
import { Client, Definition, FormData, KnError, lockManagerFactory } from '@sdk';
import { subDays } from 'date-fns';
import { Subject } from 'rxjs';
import { isShownHere, withoutScript } from '../local-files/without-script';
import { EntryUpload } from './entry-upload';
import { OfflineFileInfo, OfflineFileState, OfflineFormInfo, OfflineFormStatus } from './offline-form-info';
import { OpenForms } from './open-forms';
import { QueueDatabase, QueuedData, QueuedForm } from './queue-database';
import { RunningUpload, RunningUploads } from './running-uploads';

export interface QueueSaveOptions {
  status?: OfflineFormStatus;
  /** Keeps the addition to itself. */
  skipNotify?: boolean;
  /**
   * What the user has changed. When something else waits by now, nothing is stored: `Overtaken` is the answer. When
   * another window has sent it meanwhile, that is no conflict.
   */
  origin?: FormData;
}

/** Other answers have come into the queue since the user began. */
export class Overtaken {
  constructor(readonly waiting: FormData) {}
}

/**
 * The submissions that have not reached the platform yet, with their files. Each user has a queue for each
 * project; every operation finds the present one when it begins, and stays with it to its end.
 */
@Service()
export class OfflineQueue {
  /** Something has changed: `count` tells what it means. */
  readonly additions = new Subject<void>();
  readonly deletions = new Subject<void>();
  /** The platform has stored a submission: its identifier, also when nobody waits for the upload any more. */
  readonly arrivals = new Subject<string>();

  private readonly client = inject(Client);
  private readonly config = inject(Config).korvane;
  private readonly auth = inject(Authentication);
  private readonly errors = inject(ErrorService);
  private readonly uploads = inject(RunningUploads);
  private readonly locks = lockManagerFactory();
  private readonly looks = new Map<string, RunningUpload>();
  /** Files that have an address of their own here. */
  private readonly opened = new Map<string, { type: string; url: string }>();
  private present?: QueueDatabase;

  emitAddition(): void {
    this.additions.next();
  }

  emitDeletion(): void {
    this.deletions.next();
  }

  count(): Promise<number> {
    return this.database.count();
  }

  /** In the order of their identifiers. */
  list(): Promise<QueuedForm[]> {
    return this.database.list();
  }

  getData(dataId: string): Promise<FormData | undefined> {
    return this.database.getData(dataId);
  }

  getFormInfo(dataId: string): Promise<OfflineFormInfo | undefined> {
    return this.database.getFormInfo(dataId);
  }

  getFileInfos(dataId: string): Promise<OfflineFileInfo[]> {
    return this.database.getFileInfos(dataId);
  }

  /** Stores a file for a submission that may not be queued yet. */
  async saveAttachment(
    dataId: string,
    id: string,
    file: File,
    state = OfflineFileState.Pending,
  ): Promise<{ id: string; total: number; done: number }> {
    const { database } = this;
    const bytes = await file.arrayBuffer();
    const { name, type, lastModified, size } = file;
    const info = { id, name, properties: { type, lastModified }, size, storedAt: new Date(), state };
    await database.saveFile(dataId, info, bytes);
    return { id, total: size, done: size };
  }

  /**
   * For the application alone: one of a photo that has not reached the platform yet, say. Nothing where the platform has
   * the file, and others have to open it.
   */
  async getFileUrl(dataId: string, fileId: string): Promise<string | undefined> {
    const { database, opened } = this;
    const info = await database.getFileInfo(dataId, fileId);
    const known = opened.get(fileId);
    const type = info?.properties.type ?? known?.type;
    if (type === undefined) return undefined;
    const isSent = !info || (info.state === OfflineFileState.Uploaded && PageLife.hasNetwork);
    if (isSent && !isShownHere(type)) return undefined;
    const file = known ? undefined : await database.getFile(dataId, fileId);
    if (file) opened.set(fileId, { type, url: URL.createObjectURL(withoutScript(file)) });
    return opened.get(fileId)?.url;
  }

  markAttachmentUploaded(dataId: string, fileId: string): Promise<void> {
    return this.database.markFileUploaded(dataId, fileId);
  }

  deleteAttachment(dataId: string, fileId: string): Promise<void> {
    return this.database.deleteFile(dataId, fileId);
  }

  /** Stores the submission as it is now; what the user goes on to type belongs to the next save. */
  async save(
    formData: FormData,
    definition: Definition | RuntimeDefinition,
    { status = OfflineFormStatus.Pending, skipNotify, origin }: QueueSaveOptions = {},
  ): Promise<FormData | Overtaken> {
    const { id, _state: state, _result: result } = formData;
    const form = '_original' in definition ? definition._original : definition;
    const { bucket } = definition;
    if (!id || !bucket) throw new KnError('OfflineQueue.save - a submission needs an id and a bucket');
    const { projectId, preview } = this.config;
    const info = {
      id,
      projectId,
      preview,
      bucket,
      form,
      state,
      result,
      status,
      storedAt: new Date(),
      size: 0,
      ...(origin && { sent: [origin] }),
    };
    // Browsers clear what they were not asked to keep when the disk runs low.
    void navigator.storage?.persist();
    const copy = JSON.parse(JSON.stringify(formData)) as QueuedData;
    const waiting = await this.database.save(copy, info, origin);
    if (waiting) return new Overtaken(waiting);
    if (!skipNotify) this.emitAddition();
    return formData;
  }

  /** With its answers. */
  find(dataId: string): Promise<QueuedForm | undefined> {
    return this.database.find(dataId);
  }

  /**
   * Gives the way back from a save that comes now: it takes out what was stored, and what has waited there waits again.
   * Whoever gives a form up may have signed out by then.
   */
  async prepareWithdrawal(dataId: string): Promise<(record: FormData) => Promise<void>> {
    const { database } = this;
    const former = await database.find(dataId);
    return async (record) => {
      const withdraw = () => database.withdraw(record as QueuedData, former);
      if (await this.lock(database, dataId, withdraw)) this.emitDeletion();
    };
  }

  /** Waits while another window sends it. False when there is nothing left to delete. */
  async delete(dataId: string, notify = true): Promise<boolean> {
    const { database } = this;
    // Whether the platform has it already does not matter any more.
    this.looks.get(dataId)?.cancel();
    const isDeleted = await this.lock(database, dataId, () => database.delete(dataId));
    if (isDeleted && notify) this.emitDeletion();
    return isDeleted;
  }

  /** Nobody's work may reach the platform under the name of who has signed in after them. */
  get mayUpload(): boolean {
    return this.auth.ownsSession;
  }

  /**
   * Sends the submission and takes it out of the queue. Gives the record as the platform stored it, or nothing
   * when it is not queued. `RunningUploads` knows the progress and can cancel.
   */
  async upload(dataId: string): Promise<FormData | undefined> {
    const { database } = this;
    if (!this.mayUpload) throw new KnError('OfflineQueue.upload - another tab has ended the session');
    return this.uploads.run(dataId, (upload) =>
      // Another window may be sending it; it is gone from the queue then.
      this.lock(database, dataId, async () => {
        try {
          const saved = await new EntryUpload(database, this.client, upload).run(dataId);
          if (saved) this.arrivals.next(dataId);
          // Whoever cancelled too late has stopped waiting.
          if (upload.signal.aborted) this.emitDeletion();
          return saved;
        } catch (error) {
          if (upload.signal.aborted) await this.recognize(database, dataId);
          throw error;
        }
      }),
    );
  }

  /** For a submission that counts as a conflict: the platform may hold it all the same. */
  async lookAgain(dataId: string): Promise<void> {
    const { database } = this;
    await this.lock(database, dataId, () => this.recognize(database, dataId));
  }

  /**
   * Deletes the files of forms that nobody submitted. Not those of today: a page that was left may come back from the
   * browser's memory with its form, and until then nothing tells that it exists.
   */
  async prune(): Promise<void> {
    const { database } = this;
    await database.prune(await OpenForms.list(), subDays(new Date(), 1));
  }

  /** Never fails: the next upload recognises it too. */
  private async recognize(database: QueueDatabase, dataId: string): Promise<void> {
    if (!this.auth.isAuthenticated || !this.mayUpload) return;
    const look = new RunningUpload();
    this.looks.set(dataId, look);
    try {
      const entry = new EntryUpload(database, this.client, look);
      if (!(await entry.letGoIfArrived(dataId))) return;
      this.arrivals.next(dataId);
      this.emitDeletion();
    } catch (error) {
      console.warn(`OfflineQueue.recognize - ${dataId}`, error);
    } finally {
      this.looks.delete(dataId);
    }
  }

  private lock<T>({ name }: QueueDatabase, dataId: string, work: () => Promise<T>): Promise<T> {
    return this.locks.request(`${name}:${dataId}`, work);
  }

  private get database(): QueueDatabase {
    const name = this.buildDbName();
    if (this.present?.name !== name) this.present = new QueueDatabase(name, this.errors);
    return this.present;
  }

  private buildDbName(): string {
    const { tenant, projectId, preview } = this.config;
    // Also while an expired session leaves no token: what is stored then is the user's all the same.
    const user = this.auth.userInfo?.id;
    return ['KnOfflineForms', tenant, projectId, preview && 'preview', user].filter(Boolean).join('-');
  }
}
