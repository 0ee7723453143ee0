import { isAbortError } from '../errors/ensure-error';
import { judgeFailure } from '../errors/judge-failure';

/** The next page may take this long to answer. */
const longest = 15_000;
const pause = 500;

let leftAt = -Infinity;
addEventListener('beforeunload', () => (leftAt = performance.now()));
addEventListener('pageshow', () => (leftAt = -Infinity));

/**
 * As soon as its page is being left, Safari ends all requests and refuses new ones, long before the page hides. Such a
 * failure says nothing of the network: the work is repeated once the page is shown again, or after all not left.
 */
export async function outliveLeave<T>(work: () => Promise<T>): Promise<T> {
  for (;;) {
    try {
      return await work();
    } catch (error) {
      const isLeaving = performance.now() - leftAt < longest;
      if (!isLeaving || isAbortError(error) || judgeFailure(error) !== 'out of reach') throw error;
      // Stands still while the page is hidden.
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
}
