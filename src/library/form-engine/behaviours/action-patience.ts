import { ErrorType, KnRequestError, patience, withPatience } from '@sdk';

/** Fails with the message when actions can wait no longer. */
export async function whileActionsWait<T>(work: Promise<T>, message: string): Promise<T> {
  let hasAnswered = false;
  const answer = work.finally(() => (hasAnswered = true));
  try {
    return await withPatience(() => answer, { patience: patience.blocking });
  } catch (failure) {
    throw hasAnswered ? failure : new KnRequestError(message, ErrorType.Connection);
  }
}
