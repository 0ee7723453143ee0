/*
 * Keeps a form's answers in the offline queue and reports them as queued, since nothing here waits
 * for the platform. Saving hands every option except onStored on to the queue, and files go to an
 * uploader made over that same queue.
 */
import { Service, inject } from '@angular/core';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { AttachmentsClient, FormData } from '@sdk';
import { OfflineFormFileUploader } from '../queue/offline-form-file-uploader';
import { OfflineQueue, Overtaken } from '../queue/offline-queue';
import { FormSaveOutcome, FormSaveResult } from './form-save-result';
import { RecordHome, RecordSaveOptions } from './record-home';

/** Submissions that wait on the device. Whether the platform takes them is found out when they are sent. */
@Service()
export class QueuedRecords implements RecordHome {
  private readonly queue = inject(OfflineQueue);
  private readonly attachments = inject(AttachmentsClient);

  getFileUploader(id: string): FileUploader {
    return new OfflineFormFileUploader(this.queue, id, this.attachments);
  }

  mayAdd(): boolean {
    return true;
  }

  mayUpdate(): boolean {
    return true;
  }

  async save(
    record: FormData,
    definition: RuntimeDefinition,
    { onStored, ...options }: RecordSaveOptions = {},
  ): Promise<FormSaveOutcome> {
    const stored = await this.queue.save(record, definition, options);
    // An overtaken record was not stored, so the caller gets what already waits and onStored stays
    // silent. It may run only after the queue has answered; if the queue rejects, the error
    // reaches the caller and onStored is skipped as well.
    if (stored instanceof Overtaken) return { result: FormSaveResult.Conflict, waiting: stored.waiting };
    onStored?.();
    return { result: FormSaveResult.Queued };
  }
}
