import { FileUploadProgress, FileUploader } from './file-uploader';

/** Where earlier versions kept submissions with their files. */
interface FormStorage {
  saveAttachment(
    file: File,
    formId: string,
    fileId?: string,
    onProgress?: (progress: FileUploadProgress) => void,
  ): Promise<FileUploadProgress & { id: string }>;
}

/** Keeps the files of one submission on the device, for hosts that still store their forms in the old way. */
export class KnFormOfflineUploader implements FileUploader {
  constructor(
    private readonly storage: FormStorage,
    private readonly formId: string,
  ) {
    console.warn('KnFormOfflineUploader is obsolete. Look at FormService in veldra');
  }

  upload(file: File, onProgress?: (progress: FileUploadProgress) => void) {
    return this.storage.saveAttachment(file, this.formId, undefined, onProgress);
  }

  /** The file has no address anywhere else. */
  getUrl(): Promise<null> {
    return Promise.resolve(null);
  }
}
