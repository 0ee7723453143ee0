import { signal } from '@angular/core';
import { ensureKnError, isAbortError } from '@sdk';
import { LatestTask } from '@library/foundation/latest-task';

/**
 * Finds options while somebody types. Only the latest answer counts. A search that fails takes back what was found
 * before: its list would cover the message of the failure.
 */
export class DataSearch<Option> {
  private readonly searches = new LatestTask();
  private readonly options = signal<readonly Option[] | undefined>(undefined);
  private readonly running = signal(false);

  readonly found = this.options.asReadonly();
  readonly isRunning = this.running.asReadonly();
  /** Why the last search found nothing, in words. */
  readonly failure = signal<string | undefined>(undefined);

  /** Needs an injection context, whose end cancels what is still running. */
  constructor(
    private readonly find: (text: string, signal: AbortSignal) => Promise<readonly Option[] | undefined>,
  ) {}

  async search(text = ''): Promise<void> {
    this.running.set(true);
    this.failure.set(undefined);
    let found: readonly Option[] | undefined;
    try {
      found = await this.searches.run((signal) => this.find(text, signal));
    } catch (error) {
      // A later search has taken the place of this one.
      if (isAbortError(error)) return;
      console.warn('DataSearch.search', error);
      this.failure.set(ensureKnError(error).message);
    }
    // By a new list an input knows that it was answered.
    this.options.set(found && [...found]);
    this.running.set(false);
  }
}
