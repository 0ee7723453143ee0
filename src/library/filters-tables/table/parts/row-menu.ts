/*
 * Offers the actions that `actionsFor` finds for this row and runs the chosen one on it. As soon
 * as any row is selected, the menu disappears from all rows, so that an action for one can't be
 * taken for one on the selection.
 */
import { Component, computed, inject, input } from '@angular/core';
import { DropMenu } from '@library/kit/drop-menu/drop-menu';
import { actionsFor } from '../row-actions';
import { runAction } from '../run-action';
import { TableRef } from '../table-ref';
import type { TableRow } from '../table-row';

/** The actions of one row; while rows are selected the toolbar has theirs. */
@Component({
  selector: 'kn-table-actions',
  imports: [DropMenu],
  template: `
    @if (actions().length && !table.status.selected.length) {
      <kn-drop-menu [options]="actions()" (selected)="run($event, [row().context])" />
    }
  `,
})
export class RowMenu {
  readonly row = input.required<TableRow>();

  protected readonly table = inject(TableRef);
  protected readonly run = runAction();
  /**
   * The row goes in as a list of one, since the toolbar uses the same functions for several rows.
   */
  protected readonly actions = computed(() => actionsFor(this.table.config().actions, [this.row().context]));
}
