import { CommonTK } from './dictionaries/common';
import { SharedTermsTK } from './dictionaries/shared-terms';

export enum MessageLevel {
  Info = 'info',
  Success = 'success',
  Warning = 'warning',
  Error = 'error',
}

/** The keys of their names, for whoever doesn't see colours and symbols. */
export const nameOfLevel: Record<MessageLevel, string> = {
  [MessageLevel.Info]: CommonTK.FeedbackInfo,
  [MessageLevel.Success]: CommonTK.FeedbackSuccess,
  [MessageLevel.Warning]: CommonTK.FeedbackWarning,
  [MessageLevel.Error]: SharedTermsTK.Error,
};
