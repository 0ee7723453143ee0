import { DestroyRef, inject } from '@angular/core';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { UsersBulkResult, judgeFailure } from '@sdk';
import { BulkUsers } from './bulk-users';

/**
 * The tries of one screen: after one without an answer, the next may be refused for users who exist since. The platform
 * goes on also with one that was cancelled, as by leaving the screen.
 */
export class Tries {
  private readonly bulk = inject(BulkUsers);
  private readonly table = inject(TableContainerManager, { optional: true });
  private request = new AbortController();
  private isWaiting = false;
  private isUnanswered = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.cancel());
  }

  /** Whether the last one was. */
  get isCancelled(): boolean {
    return this.request.signal.aborted;
  }

  async send(work: (signal: AbortSignal) => Promise<UsersBulkResult>): Promise<UsersBulkResult> {
    this.request = new AbortController();
    this.isWaiting = true;
    try {
      return await work(this.request.signal);
    } catch (failure) {
      this.isUnanswered ||= judgeFailure(failure) !== 'refused';
      throw failure;
    } finally {
      this.isWaiting = false;
    }
  }

  cancel(): void {
    if (!this.isWaiting || this.isCancelled) return;
    this.request.abort();
    this.bulk.reportCancelled();
    this.table?.reload?.next();
  }

  mayHaveSucceeded({ errors }: UsersBulkResult): boolean {
    return this.isUnanswered && errors.length > 0;
  }
}
