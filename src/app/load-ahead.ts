import { usualWay } from './routes';

/** Fetches the scripts of screens that are about to be opened, so that nobody waits for one after another. */
export async function loadAhead(screens: keyof typeof usualWay): Promise<void> {
  // What is missing is asked for again by the screen that needs it, which also tells when it fails.
  await Promise.allSettled(usualWay[screens].map((load) => load()));
}
