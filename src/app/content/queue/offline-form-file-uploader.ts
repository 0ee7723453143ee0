import { FileUploader } from '@library/foundation/forms/file-uploader';
import { generateUUID } from '@sdk';
import { OfflineQueue } from './offline-queue';

/** Stores the files that are added to a queued form: they go with it. */
export class OfflineFormFileUploader implements FileUploader {
  constructor(
    private readonly queue: OfflineQueue,
    private readonly dataId: string,
  ) {}

  upload(file: File): Promise<{ id: string }> {
    return this.queue.saveAttachment(this.dataId, generateUUID(), file);
  }
}
