import { ErrorType, KnRequestError, withPatience } from '@sdk';

/** So long actions wait for what a rule looks up, in milliseconds: some networks swallow everything. */
export const actionPatience = 10_000;

/** Fails with the message when actions can wait no longer. */
export async function whileActionsWait<T>(work: Promise<T>, message: string): Promise<T> {
  let hasAnswered = false;
  const answer = work.finally(() => (hasAnswered = true));
  try {
    return await withPatience(() => answer, { patience: actionPatience });
  } catch (failure) {
    throw hasAnswered ? failure : new KnRequestError(message, ErrorType.Connection);
  }
}
