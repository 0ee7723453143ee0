import { ensureKnRequestError, judgeFailure } from '@sdk';

/** What the user may not see, or what is not there, leaves a gap; a busy platform must not. */
export async function unlessRefused<T>(answer: Promise<T>): Promise<T | undefined> {
  try {
    return await answer;
  } catch (failure) {
    const { code = 0 } = ensureKnRequestError(failure);
    if ([403, 404].includes(code) && judgeFailure(failure) === 'refused') return undefined;
    throw failure;
  }
}
