import { signal } from '@angular/core';
import { isAbortError } from '@sdk';
import { LatestTask } from '@library/foundation/latest-task';

/**
 * Finds options while somebody types. Only the latest answer counts, and a search that fails or gives nothing at all
 * leaves what was found before.
 */
export class DataSearch<Option> {
  private readonly searches = new LatestTask();
  private readonly options = signal<readonly Option[] | undefined>(undefined);
  private readonly running = signal(false);
  private text = '';

  readonly found = this.options.asReadonly();
  readonly isRunning = this.running.asReadonly();

  /** Needs an injection context, whose end cancels what is still running. */
  constructor(
    private readonly find: (text: string, signal: AbortSignal) => Promise<readonly Option[] | undefined>,
  ) {}

  async search(text = ''): Promise<void> {
    this.text = text;
    this.running.set(true);
    try {
      const found = await this.searches.run((signal) => this.find(text, signal));
      // By a new list an input knows that it was answered.
      if (found) this.options.set([...found]);
    } catch (error) {
      // A later search has taken the place of this one.
      if (isAbortError(error)) return;
      console.warn('DataSearch.search', error);
    }
    this.running.set(false);
  }

  retry(): void {
    void this.search(this.text);
  }
}
