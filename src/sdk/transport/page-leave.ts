import { isAbortError } from '../errors/ensure-error';
import { judgeFailure } from '../errors/judge-failure';

/** The next page may take this long to answer. */
const longest = 15_000;
const pause = 500;
/** Phones tell of a leave only when the page hides, this much after its requests have ended. */
const hiding = 1000;

/** The engine of every browser on iPhones. The others end nothing before the page hides. */
const endsEarly = () => CSS.supports('hanging-punctuation: first');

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
addEventListener('pagehide', () => turn(true));
addEventListener('pageshow', () => isLeaving && turn(false));

/**
 * As soon as its page is being left, Safari ends all requests and refuses new ones, long before the page hides. Such a
 * failure says nothing of the network: the work is repeated once the page is shown again, or after all not left.
 */
export async function outliveLeave<T>(work: () => Promise<T>): Promise<T> {
  for (;;) {
    const earlier = turns;
    const wasLeft = () => (isLeaving || turns > earlier) && performance.now() - latest < longest;
    try {
      return await work();
    } catch (error) {
      const isFromLeave = endsEarly() && navigator.onLine && judgeFailure(error) === 'out of reach';
      if (!isFromLeave || isAbortError(error)) throw error;
      // Stands still while the page is hidden. It may hear only when it is shown again what was refused meanwhile.
      await new Promise((resolve) => setTimeout(resolve, wasLeft() ? pause : hiding));
      if (!wasLeft()) throw error;
    }
  }
}
