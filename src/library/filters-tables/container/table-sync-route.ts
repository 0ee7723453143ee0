import { Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isAbortError } from '@sdk';
import { LatestTask } from '@library/foundation/latest-task';
import { Subject } from 'rxjs';
import type { FilterValues } from '../filters/filter-entry';
import type { TableInputs } from '../table/table-inputs';
import { TableAddress } from './table-address';
import { TableContainerManager } from './table-container-manager';

/** Keeps the address of a screen and what is looked for in its table in step. */
@Directive({ selector: 'kn-table-container[knSyncRoute]', providers: [TableAddress] })
export class TableSyncRoute {
  private readonly manager = inject(TableContainerManager);
  private readonly address = inject(TableAddress);
  private readonly naming = new LatestTask();

  /** What the address asks for. */
  asked: TableInputs = {};
  /** The same filters with the names of what the address knows by its id only: the list doesn't wait for them. */
  readonly named = new Subject<FilterValues>();

  constructor() {
    const { inputManager, update } = this.manager;
    if (!inputManager || !update) {
      console.warn('TableSyncRoute: the manager of the table has no inputManager or no update');
      return;
    }
    this.address.params.pipe(takeUntilDestroyed()).subscribe((params) => {
      // The list knows already, and the user may have gone on.
      if (this.address.isWriting) return;
      this.asked = inputManager.readInputs(params);
      update.next(this.asked);
      void this.name(params);
    });
    inputManager.onChanges
      .pipe(takeUntilDestroyed())
      .subscribe((inputs) => this.address.write(inputManager.serializeInputs(inputs)));
  }

  private async name(params: Record<string, string>): Promise<void> {
    try {
      const { filters = {} } = await this.naming.run(() =>
        this.manager.inputManager!.deserializeInputs(params),
      );
      this.named.next(filters);
    } catch (error) {
      // A later address has taken the place of this one.
      if (!isAbortError(error)) throw error;
    }
  }
}
