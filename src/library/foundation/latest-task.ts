import { DestroyRef, inject } from '@angular/core';
import { isAbortError } from '@sdk';

/**
 * Of the tasks that it runs only the newest may answer. An older one, and one whose owner is gone,
 * is aborted and fails with an AbortError at once, whatever it would have answered.
 */
export class LatestTask {
  private controller?: AbortController;

  /** Outside an injection context pass null, and cancel when the owner goes. */
  constructor(private readonly owner: DestroyRef | null = inject(DestroyRef)) {
    owner?.onDestroy(() => this.cancel());
  }

  run<T>(task: (signal: AbortSignal) => Promise<T>): Promise<T> {
    this.cancel();
    const { signal } = (this.controller = new AbortController());
    if (this.owner?.destroyed) this.cancel();
    return new Promise((resolve, reject) => {
      signal.throwIfAborted();
      signal.addEventListener('abort', () => reject(signal.reason));
      // An abort that nobody here has asked for, of a session that has ended say, is a failure like others.
      task(signal).then(resolve, (error) => reject(signal.aborted ? error : (findCause(error) ?? error)));
    });
  }

  cancel(): void {
    this.controller?.abort();
  }
}

const findCause = (error: unknown) => (isAbortError(error) ? (error as Error).cause : undefined);
