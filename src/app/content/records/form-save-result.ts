import { FormData, KnRequestError } from '@sdk';

export enum FormSaveResult {
  /** It was changed elsewhere meanwhile; the queue keeps it until the user has decided. */
  Conflict = 0,
  /** Nothing was stored. */
  Failed = 1,
  /** It is stored on the device, and has not arrived. */
  Queued = 2,
  Succeed = 3,
}

export interface FormSaveOutcome {
  result: FormSaveResult;
  /** The record as the platform stored it. */
  data?: FormData;
  /** Why the platform will not take what is queued, as long as nobody corrects it. */
  refusal?: KnRequestError;
  /** What has come into the queue since the user began: it stays there, and nothing was stored. */
  waiting?: FormData;
}
