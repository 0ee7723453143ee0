import { InjectionToken } from '@angular/core';

export interface FileUploadProgress {
  done: number;
  total: number;
}

/** Where the files chosen in an input go. */
export interface FileUploader {
  /** Without an `id` in the result the file does not count as uploaded. */
  upload(
    file: File,
    onProgress?: (progress: FileUploadProgress) => void,
    signal?: AbortSignal,
  ): Promise<{ id?: string }>;
  remove?(id: string): Promise<unknown>;
  getUrl?(id: string): Promise<string | null | undefined>;
}

export const FileUploader = new InjectionToken<FileUploader>('FileUploader');
