import { Definition, FormData } from '@sdk';

export enum OfflineFormStatus {
  Pending = 'Pending',
  InProgress = 'InProgress',
  Uploaded = 'Uploaded',
  /** It was changed elsewhere meanwhile; the platform takes it no more. */
  Conflicted = 'Conflicted',
}

/** What the queue knows about a submission without looking at its answers. */
export interface OfflineFormInfo {
  id: string;
  /** Where it belongs, wherever the user works by the time of the upload. */
  projectId: string;
  preview: boolean;
  bucket: string;
  storedAt: Date;
  /** The definition as it was published. */
  form: Definition;
  state?: string;
  result?: string;
  status: OfflineFormStatus;
  /** Of its files and its answers, in bytes. */
  size: number;
  /** Why the platform does not take it as it is. */
  refusal?: string;
  /** The versions that were sent and may have arrived, although no answer came back. */
  sent?: FormData[];
}

export enum OfflineFileState {
  Pending = 'Pending',
  Uploaded = 'Uploaded',
}

export interface OfflineFileInfo {
  id: string;
  name: string;
  properties: { type: string; lastModified: number };
  size: number;
  storedAt: Date;
  state: OfflineFileState;
}
