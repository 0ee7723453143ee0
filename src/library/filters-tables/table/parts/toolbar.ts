/*
 * Offers the actions that fit the whole selection and runs them on it. The selected records lead
 * to the contexts of their rows, and these to the actions, so both follow the selection by
 * themselves. Without such rows the bar is hidden, and so it is with cards, which have no cells
 * for selecting.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { DropMenu } from '@library/kit/drop-menu/drop-menu';
import { Icon } from '@library/kit/icon/icon';
import { actionsFor } from '../row-actions';
import { runAction } from '../run-action';
import type { TableAction } from '../table-config';
import { TableRef } from '../table-ref';

/**
 * Three actions still count as few; the fourth sets the class `many`.
 */
const mostButtons = 3;

/** What can be done with the selected rows. It covers the bar above the table, so that no row moves. */
@Component({
  selector: 'kn-table-toolbar',
  imports: [DropMenu, Icon, TranslatePipe],
  templateUrl: './toolbar.html',
  styleUrl: './toolbar.css',
  host: {
    class: 'kn-app-bar',
    '[hidden]': '!rows().length || table.layout() === "cards"',
    '[class.many]': 'actions().length > mostButtons',
  },
})
export class Toolbar {
  protected readonly table = inject(TableRef);
  /**
   * Should both dictionaries have a key of the same name, the one from `SharedTermsTK` wins.
   */
  protected readonly keys = { ...CommonTK, ...SharedTermsTK };
  /**
   * A template reaches only members of its class, so the constant is repeated here.
   */
  protected readonly mostButtons = mostButtons;
  protected readonly isRunning = signal(false);
  private readonly runFor = runAction();

  protected readonly rows = computed(() => {
    const { selected } = this.table.status;
    if (!selected.length) return [];
    // Records are matched by identity, so an equal copy of a record doesn't find its row.
    const rows = new Map(this.table.rows.map((row) => [row.context.$implicit, row]));
    // Keeps the order of selection and drops records without a row: with A and C selected and only
    // A and B in the table, the context of A remains.
    return selected.flatMap((record) => rows.get(record)?.context ?? []);
  });

  protected readonly actions = computed(() => {
    const rows = this.rows();
    // `actionsFor` is never asked about an empty selection here.
    return rows.length ? actionsFor(this.table.config().actions, rows) : [];
  });

  protected async run(action: TableAction): Promise<void> {
    // Read once, before waiting, so the action keeps the rows it was started for.
    const rows = this.rows();
    this.isRunning.set(true);
    await this.runFor(action, rows);
    this.isRunning.set(false);
  }
}
