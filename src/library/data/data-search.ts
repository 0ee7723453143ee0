import { computed, signal } from '@angular/core';
import { ensureKnError, isAbortError } from '@sdk';
import { askAgain } from '@library/foundation/device/ask-again';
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
  private readonly reason = signal<unknown>(undefined);
  /** Why the last search found nothing, in words. */
  readonly failure = computed(() => {
    const reason = this.reason();
    return reason === undefined ? undefined : ensureKnError(reason).message;
  });
  private text?: string;

  /** Needs an injection context, whose end cancels what is still running. */
  constructor(
    private readonly find: (text: string, signal: AbortSignal) => Promise<readonly Option[] | undefined>,
  ) {
    askAgain(this.reason, () => this.repeat());
  }

  async search(text = ''): Promise<void> {
    this.text = text;
    this.running.set(true);
    this.reason.set(undefined);
    let found: readonly Option[] | undefined;
    try {
      found = await this.searches.run((signal) => this.find(text, signal));
    } catch (error) {
      // A later search has taken the place of this one.
      if (isAbortError(error)) return;
      console.warn('DataSearch.search', error);
      this.reason.set(error);
    }
    // By a new list an input knows that it was answered.
    this.options.set(found && [...found]);
    this.running.set(false);
  }

  /** Asks once more what was not answered. */
  repeat(): void {
    if (this.text !== undefined && !this.running() && !this.found()) void this.search(this.text);
  }
}
