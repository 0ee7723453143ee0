import { FileUploader } from '@library/foundation/forms/file-uploader';
import { AttachmentsClient, generateUUID } from '@sdk';
import { OfflineQueue } from './offline-queue';

/** Stores the files that are added to a queued form: they go with it. */
export class OfflineFormFileUploader implements FileUploader {
  constructor(
    private readonly queue: OfflineQueue,
    private readonly dataId: string,
    private readonly attachments: AttachmentsClient,
  ) {}

  upload(file: File): Promise<{ id: string }> {
    return this.queue.saveAttachment(this.dataId, generateUUID(), file);
  }

  async getUrl(fileId: string): Promise<string> {
    return (await this.queue.getFileUrl(this.dataId, fileId)) ?? this.attachments.getAttachmentUrl(fileId);
  }
}
