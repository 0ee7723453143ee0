import { Subject } from 'rxjs';

const pause = 5000;

/** How often something has failed to load by now, and with what: trying again may not be enough. */
export const lateFailures = new Subject<{ tries: number; error: unknown }>();

/**
 * Loads what comes later than the application itself. While the network is away it tries again and again, until it
 * has arrived or nobody wants it any more.
 */
export async function loadLate<Part>(
  load: () => Promise<Part>,
  isWanted: () => boolean = () => true,
): Promise<Part | undefined> {
  for (let tries = 1; isWanted(); tries++) {
    try {
      return await load();
    } catch (error) {
      console.warn('loadLate: tries again later', error);
      lateFailures.next({ tries, error });
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
  return undefined;
}

/** What did not come although somebody has pressed for it, and why. */
export const missedParts = new Subject<unknown>();

/** Loads what a press opens. */
export async function loadPressed<Part>(load: () => Promise<Part>): Promise<Part> {
  try {
    return await load();
  } catch (error) {
    missedParts.next(error);
    throw error;
  }
}

export interface OnceLoaded<Part> {
  (): Promise<Part>;
  /** For what must not even wait for a promise. */
  loaded?: Part;
}

/**
 * Whoever asks once more for what has already come goes on at once: the browser would first search all the scripts that
 * it is made of, while a screen waits. A failure is forgotten.
 */
export function loadOnce<Part>(load: () => Promise<Part>): OnceLoaded<Part> {
  let part: Promise<Part> | undefined;
  const loadPart: OnceLoaded<Part> = () => {
    part ??= load().then(
      (loaded) => (loadPart.loaded = loaded),
      (error) => {
        part = undefined;
        throw error;
      },
    );
    return part;
  };
  return loadPart;
}
