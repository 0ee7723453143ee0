import { FormDataClient } from '@sdk';
import { FileUploadProgress, FileUploader } from './file-uploader';

/** Sends files straight to the bucket of their form, for hosts that keep nothing on the device. */
export class FormDataFileUploader implements FileUploader {
  constructor(private readonly client: Pick<FormDataClient, 'uploadAttachment' | 'getAttachmentUrl'>) {}

  upload(file: File, onProgress?: (progress: FileUploadProgress) => void, signal?: AbortSignal) {
    return this.client.uploadAttachment(file, { onProgress, signal });
  }

  getUrl(id: string): Promise<string> {
    return this.client.getAttachmentUrl(id);
  }
}
