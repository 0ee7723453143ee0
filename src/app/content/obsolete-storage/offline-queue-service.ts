/*
 * Uploads stored submissions and records in their info what has arrived. `upload` sends the
 * pending attachments side by side, then the record, and adds the progress of the files up for the
 * caller. Each file is marked as soon as it is sent, so another try after a failure sends only the
 * rest. The changes to an info go through `withFormInfo` of the storage, which makes parallel
 * uploads take turns.
 */
import { Client, FormData, FormDataClient, KnError, UploadProgress, UploadResult } from '@sdk';
import { OfflineStorageService, StoredAttachment, SubmissionInfo } from './offline-storage-service';

export interface SubmissionProgress extends UploadProgress {
  id: string;
  /** By their identifiers. */
  attachments: Record<string, UploadProgress>;
  uploadedDate?: Date;
}

interface AttachmentProgress {
  id: string;
  progress: UploadProgress;
}

/** Sends what `OfflineStorageService` keeps, as earlier versions did. */
export class OfflineQueueService {
  constructor(
    private readonly client: Client,
    private readonly storage: OfflineStorageService,
  ) {
    console.warn('OfflineQueueService is obsolete. Look at OfflineQueue in veldra');
  }

  async list(): Promise<{ info?: SubmissionInfo; data?: FormData }[]> {
    const read = async (id: string) => {
      const [info, data] = await Promise.all([this.storage.getFormInfo(id), this.storage.get(id)]);
      return { info, data };
    };
    return Promise.all((await this.storage.listForms()).map(read));
  }

  /**
   * The attachments are deleted with `false`, which leaves the info unwritten each time, as it
   * goes as a whole at the end.
   */
  async delete(id: string): Promise<void> {
    const info = await this.storage.getFormInfo(id);
    if (!info) throw new KnError(`Form metadata for id ${id} missing`);
    // The info comes after them: without it nobody would find those that are left.
    await Promise.all(info.attachments.map((one) => this.storage.deleteAttachment(id, one.id, false)));
    await Promise.all([this.storage.deleteFormInfo(id), this.storage.delete(id)]);
  }

  async upload(
    id: string,
    onProgress?: (progress: SubmissionProgress) => void,
    signal?: AbortSignal,
    withData = true,
  ): Promise<SubmissionProgress> {
    signal?.throwIfAborted();
    const [info, data] = await Promise.all([this.storage.getFormInfo(id), this.storage.get(id)]);
    if (!info) throw new KnError('No metadata found!');
    if (withData && !data) throw new KnError('No data found!');
    // Totals count only what is still to be sent: with a plank of 1000 bytes already uploaded and
    // a rope of 500 left, `total` is 500.
    const pending = info.attachments.filter(({ uploadedDate }) => !uploadedDate);
    const progress: SubmissionProgress = {
      id,
      attachments: Object.fromEntries(pending.map(({ id, size }) => [id, { total: size, done: 0 }])),
      total: pending.reduce((sum, { size }) => sum + size, 0),
      done: 0,
    };
    // Each report carries all that was sent of its file so far, so the sum is formed anew instead
    // of added to: 600 of one file and 200 of another give 800, and 1000 and 200 then give 1200.
    // The caller gets the same object each time, changed in place.
    const report = (sent: AttachmentProgress) => {
      progress.attachments[sent.id] = sent.progress;
      progress.done = Object.values(progress.attachments).reduce((sum, { done }) => sum + done, 0);
      onProgress?.(progress);
    };
    // One failed file rejects the whole before the record is sent, while the other uploads run on
    // and still mark their files.
    await Promise.all(pending.map((attachment) => this.uploadAttachment(id, attachment, report, signal)));
    signal?.throwIfAborted();
    if (withData) {
      await this.uploadData(data!);
      progress.uploadedDate = new Date();
    }
    return progress;
  }

  /**
   * Takes the lock of the info itself, so it must not be called from within `withFormInfo` for the
   * same id: it would wait for itself.
   */
  async markAsUploaded(id: string, date = new Date()): Promise<void> {
    await this.storage.withFormInfo(id, async (info) => {
      if (!info) throw new KnError('No metadata found!');
      await this.storage.saveFormInfo(id, { ...info, uploadedDate: date });
    });
  }

  async uploadAttachment(
    id: string,
    { id: fileId }: StoredAttachment,
    onProgress?: (progress: AttachmentProgress) => void,
    signal?: AbortSignal,
  ): Promise<{ id: string; progress: UploadResult }> {
    signal?.throwIfAborted();
    const bucket = await this.openBucket(id);
    const file = await this.storage.getAttachment(id, fileId);
    const { size } = file;
    // The request is larger than its file.
    const report = ({ done }: UploadProgress) =>
      onProgress?.({ id: fileId, progress: { done: Math.min(done, size), total: size } });
    // The record names the file by this identifier.
    const sent = await bucket.uploadAttachment(file, { id: fileId, onProgress: report, signal });
    // The info is read again under the lock, since other uploads may have marked their files
    // meanwhile; writing back an older copy would lose their dates.
    await this.storage.withFormInfo(id, async (info) => {
      // The attachment or its whole form may have been deleted during the upload; then there is
      // nothing to mark.
      if (!info?.attachments.some((one) => one.id === fileId)) return;
      const uploadedDate = new Date();
      const attachments = info.attachments.map((one) => (one.id === fileId ? { ...one, uploadedDate } : one));
      await this.storage.saveFormInfo(id, { ...info, attachments });
      report(sent);
    });
    return { id: fileId, progress: sent };
  }

  /**
   * The record is marked only after the platform has taken it, so a failed save leaves it
   * unmarked.
   */
  async uploadData(formData: FormData): Promise<FormData> {
    const id = formData.id!;
    const saved = await (await this.openBucket(id)).save(formData);
    await this.markAsUploaded(id);
    return saved;
  }

  /**
   * Bucket and preview come from the stored info. An info that was created by an attachment alone
   * has no definition yet, so its files cannot be sent before the form is saved.
   */
  private async openBucket(id: string): Promise<FormDataClient> {
    const info = await this.storage.getFormInfo(id);
    if (!info) throw new KnError('No metadata found!');
    const bucket = info.definition?.bucket;
    if (!bucket) throw new KnError('No definition/bucket found!');
    const { projectId } = this.storage;
    return new FormDataClient(this.client, { projectId, bucket, preview: info.preview });
  }
}
