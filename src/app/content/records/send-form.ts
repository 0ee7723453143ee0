import { ErrorType, ensureKnRequestError, judgeFailure } from '@sdk';
import { OfflineQueue } from '../queue/offline-queue';
import { FormSaveOutcome, FormSaveResult } from './form-save-result';

/** Sends a form that has just come into the queue. Every failure is part of the outcome. */
export async function sendForm(queue: OfflineQueue, id: string): Promise<FormSaveOutcome> {
  try {
    const data = await queue.upload(id);
    if (!data) throw new Error('Save failed');
    // An earlier try may have left it in the queue.
    queue.emitDeletion();
    return { result: FormSaveResult.Succeed, data };
  } catch (failure) {
    console.warn('ShellFormService.save - error uploading form:', failure);
    queue.emitAddition();
    const error = ensureKnRequestError(failure);
    if (error.type !== ErrorType.Conflict) {
      return { result: FormSaveResult.Queued, ...(judgeFailure(error) === 'refused' && { refusal: error }) };
    }
    console.warn('sendForm: a conflict, the form is kept in the OfflineQueue');
    return { result: FormSaveResult.Conflict };
  }
}
