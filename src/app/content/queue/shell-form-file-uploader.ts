import { PageLife } from '@library/foundation/device/page-life';
import { FileUploadProgress, FileUploader } from '@library/foundation/forms/file-uploader';
import { FormDataClient, generateUUID, judgeFailure, patience } from '@sdk';
import { OfflineQueue } from './offline-queue';

/** Stores each chosen file in the queue first, and sends it at once when that is possible. */
export class ShellFormFileUploader implements FileUploader {
  constructor(
    private readonly client: FormDataClient,
    private readonly queue: OfflineQueue,
    private readonly dataId: string,
  ) {}

  async upload(
    file: File,
    onProgress?: (progress: FileUploadProgress) => void,
    signal?: AbortSignal,
  ): Promise<{ id: string; done: number; total: number }> {
    signal?.throwIfAborted();
    const id = generateUUID();
    const total = file.size;
    const report = (part: number) => onProgress?.({ done: Math.min(Math.trunc(part), total), total });
    await this.queue.saveAttachment(this.dataId, id, file);
    report(0.2 * total);
    signal?.throwIfAborted();
    const sent =
      PageLife.hasNetwork && this.queue.mayUpload
        ? await this.send(file, id, (done) => report(0.2 * total + 0.8 * done), signal)
        : id;
    return { id: sent, done: total, total };
  }

  async getUrl(fileId: string): Promise<string> {
    return (await this.queue.getFileUrl(this.dataId, fileId)) ?? this.client.getAttachmentUrl(fileId);
  }

  /**
   * A file that could not be sent now, also because the session has ended, goes with its submission; one that the
   * platform refuses never would.
   */
  private async send(
    file: File,
    id: string,
    report: (done: number) => void,
    signal?: AbortSignal,
  ): Promise<string> {
    try {
      const onProgress = ({ done }: FileUploadProgress) => report(done);
      // The user waits to send the form, with which it can go as well.
      const options = { id, signal, onProgress, patience: patience.usual };
      const stored = await this.client.uploadAttachment(file, options);
      await this.queue.markAttachmentUploaded(this.dataId, id);
      return stored.id;
    } catch (error) {
      console.warn('Error uploading attachment', error);
      if (signal?.aborted) throw error;
      if (judgeFailure(error) !== 'refused') return id;
      await this.queue.deleteAttachment(this.dataId, id);
      throw error;
    }
  }
}
