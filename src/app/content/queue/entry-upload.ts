import {
  Client,
  ErrorType,
  FormData,
  FormDataClient,
  KnRequestError,
  ensureKnRequestError,
  isGone,
  judgeFailure,
} from '@sdk';
import { OfflineFileInfo, OfflineFileState, OfflineFormInfo, OfflineFormStatus } from './offline-form-info';
import { QueueDatabase, QueuedData } from './queue-database';
import { RunningUpload } from './running-uploads';
import { isSameSubmission, repeatsStep } from './same-submission';

/** Sends one queued submission: its files, then its answers; after that it leaves the queue. */
export class EntryUpload {
  private bucket!: FormDataClient;

  constructor(
    private readonly database: QueueDatabase,
    private readonly client: Client,
    private readonly upload: RunningUpload,
  ) {}

  /** Gives the record as the platform stored it, or nothing when the submission is no longer queued. */
  async run(dataId: string): Promise<FormData | undefined> {
    const { database, upload } = this;
    upload.signal.throwIfAborted();
    const info = await database.find(dataId);
    if (!info) return undefined;
    const { data: record } = info;
    if (!record) throw new KnRequestError(`OfflineQueue.upload - ${dataId} has no answers`);

    this.bucket = new FormDataClient(this.client, info);
    const saved = await this.send(info, record);
    try {
      await database.finish(record, saved);
    } catch (error) {
      // It has arrived all the same; the next upload will find it there.
      console.warn(`OfflineQueue.upload - ${dataId} is still queued`, error);
    }
    return saved;
  }

  /** Lets go of a submission that the platform holds already, although this device never heard of it. */
  async letGoIfArrived(dataId: string): Promise<boolean> {
    const { database } = this;
    const info = await database.find(dataId);
    const record = info?.data;
    if (!record) return false;
    const hasLeft = info.sent || info.status === OfflineFormStatus.Conflicted;
    if (!hasLeft) return false;
    this.bucket = new FormDataClient(this.client, info);
    const own = await this.findOwnSave(record);
    if (!own || !isSameSubmission(own, record)) return false;
    await database.finish(record, own);
    return true;
  }

  private async send(info: OfflineFormInfo, record: QueuedData): Promise<FormData> {
    try {
      await this.sendFiles(info, record);
      return await this.sendRecord(record);
    } catch (error) {
      const { type, message: refusal } = ensureKnRequestError(error);
      const isConflict = type === ErrorType.Conflict || (!!record._rev && isGone(error));
      const isRefused = judgeFailure(error) === 'refused';
      const answer = isConflict ? { status: OfflineFormStatus.Conflicted } : isRefused && { refusal };
      if (answer) await this.note(this.database.noteAnswer(info.id, answer));
      throw error;
    }
  }

  /** A full disk takes no notes, and only gets room again when the submission may leave. */
  private async note(writing: Promise<void>): Promise<void> {
    await writing.catch((error: unknown) => console.warn('OfflineQueue.upload - not noted', error));
  }

  /** A file that the user took out of the form again is not sent: the platform may have refused it. */
  private async sendFiles({ id, size: total }: OfflineFormInfo, record: QueuedData): Promise<void> {
    const text = JSON.stringify(record);
    const files = (await this.database.getFileInfos(id)).filter((file) => text.includes(file.id));
    console.log(`OfflineQueue.upload - FormData has ${files.length} files`);
    let done = 0;
    this.upload.report({ done, total });
    for (const file of files) {
      await this.sendFile(id, file, (part) => this.upload.report({ done: done + part, total }));
      done += file.size;
      this.upload.report({ done, total });
    }
  }

  private async sendFile(
    dataId: string,
    { id, name, properties, state }: OfflineFileInfo,
    report: (done: number) => void,
  ): Promise<void> {
    this.upload.signal.throwIfAborted();
    const bytes = state === OfflineFileState.Pending && (await this.database.getBytes(id));
    if (!bytes) return;
    console.log(`OfflineQueue.upload - Uploading file '${name}'...`);
    try {
      await this.bucket.uploadAttachment(new File([bytes], name, properties), {
        id,
        signal: this.upload.signal,
        onProgress: ({ done }) => report(Math.min(done, bytes.byteLength)),
      });
    } catch (error) {
      // The platform has it already.
      if (ensureKnRequestError(error).type === ErrorType.Conflict) return;
      throw error;
    }
    await this.note(this.database.markFileUploaded(dataId, id));
    console.log('OfflineQueue.upload - Upload completed!');
  }

  private async sendRecord(record: QueuedData): Promise<FormData> {
    const { signal } = this.upload;
    await this.note(this.database.noteSending(record));
    signal.throwIfAborted();
    console.log('OfflineQueue.upload save...');
    try {
      return await this.bucket.save(record, { revision: record._rev, signal });
    } catch (error) {
      if (ensureKnRequestError(error).type !== ErrorType.Conflict) throw error;
      const own = await this.findOwnSave(record);
      if (!own) throw error;
      if (isSameSubmission(own, record)) return own;
      // It was corrected while another window sent it.
      if (repeatsStep(record, own)) throw error;
      return await this.bucket.save(record, { revision: own._rev, signal });
    }
  }

  /** What has arrived although its answer got lost: no conflict then. */
  private async findOwnSave(record: QueuedData): Promise<FormData | undefined> {
    const { signal } = this.upload;
    const info = await this.database.getFormInfo(record.id);
    const stored = await this.bucket.get(record.id, { signal });
    if (info?.sent?.some((sent) => isSameSubmission(sent, stored))) return stored;
    // Somebody may have gone on with it since.
    const revisions = await this.bucket.getRevisions(record.id, { signal }).catch((error: unknown) => {
      if (judgeFailure(error) === 'refused') return [];
      throw error;
    });
    return revisions.find((revision) => isSameSubmission(revision, record));
  }
}
