import { Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isAbortError } from '@sdk';
import { LatestTask } from '@library/foundation/latest-task';
import { TableAddress } from './table-address';
import { TableContainerManager } from './table-container-manager';

/** Keeps the address of a screen and what is looked for in its table in step. */
@Directive({ selector: 'kn-table-container[knSyncRoute]', providers: [TableAddress] })
export class TableSyncRoute {
  private readonly manager = inject(TableContainerManager);
  private readonly address = inject(TableAddress);
  private readonly reads = new LatestTask();

  /** Whether the table will hear what the address asks for. */
  readonly isComplete: boolean;

  constructor() {
    const { inputManager, update } = this.manager;
    this.isComplete = !!inputManager && !!update;
    if (!inputManager || !update) {
      console.warn('TableSyncRoute: the manager of the table has no inputManager or no update');
      return;
    }
    this.address.params.pipe(takeUntilDestroyed()).subscribe((params) => void this.read(params));
    inputManager.onChanges
      .pipe(takeUntilDestroyed())
      .subscribe((inputs) => this.address.write(inputManager.serializeInputs(inputs)));
  }

  private async read(params: Record<string, string>): Promise<void> {
    try {
      const inputs = await this.reads.run(() => this.manager.inputManager!.deserializeInputs(params));
      this.manager.update?.next(inputs);
    } catch (error) {
      // A later address has taken the place of this one.
      if (!isAbortError(error)) throw error;
    }
  }
}
