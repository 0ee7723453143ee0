import { isAbortError } from '../errors/ensure-error';
import { judgeFailure } from '../errors/judge-failure';

/** The next page may take this long to answer. */
const longest = 15_000;
const pause = 500;

let isLeaving = false;
/** How often a leave has begun or ended. */
let turns = 0;
let latest = 0;
const turn = (leaves: boolean) => {
  isLeaving = leaves;
  latest = performance.now();
  turns++;
};
addEventListener('beforeunload', () => turn(true));
addEventListener('pageshow', () => isLeaving && turn(false));

/**
 * As soon as its page is being left, Safari ends all requests and refuses new ones, long before the page hides. Such a
 * failure says nothing of the network: the work is repeated once the page is shown again, or after all not left.
 */
export async function outliveLeave<T>(work: () => Promise<T>): Promise<T> {
  for (;;) {
    const earlier = turns;
    try {
      return await work();
    } catch (error) {
      // A page may hear only when it is shown again what was refused meanwhile.
      const wasLeft = (isLeaving || turns > earlier) && performance.now() - latest < longest;
      if (!wasLeft || isAbortError(error) || judgeFailure(error) !== 'out of reach') throw error;
      // Stands still while the page is hidden.
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
}
