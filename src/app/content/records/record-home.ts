import { RuntimeDefinition } from '@library/data/runtime-definition';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { FormData } from '@sdk';
import { QueueSaveOptions } from '../queue/offline-queue';
import { FormSaveOutcome } from './form-save-result';

export interface RecordSaveOptions extends QueueSaveOptions {
  /** Nothing can get lost any more. */
  onStored?: () => void;
}

/** Where the answers of a form belong: on the platform, or for now on the device. */
export interface RecordHome {
  getFileUploader(id: string): FileUploader;
  /** Whether new records may be stored; with one, whether it may be. */
  mayAdd(record?: FormData): boolean;
  mayUpdate(record: FormData): boolean;
  save(
    record: FormData,
    definition: RuntimeDefinition,
    options?: RecordSaveOptions,
  ): Promise<FormSaveOutcome>;
}
