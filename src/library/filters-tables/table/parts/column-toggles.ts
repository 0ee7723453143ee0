/*
 * Serves both inside a table, where it finds the table by injection, and outside, where the table
 * is passed in. Its template works with `shown`, which settles the two, and `toggle` sends each
 * change to that table.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '@library/kit/icon/icon';
import { ListBoxTrigger } from '@library/kit/list-box/list-box-trigger';
import { TableRef } from '../table-ref';

/** Lets the user choose the columns. */
@Component({
  selector: 'kn-table-column-toggles',
  imports: [Icon, ListBoxTrigger, TranslatePipe],
  templateUrl: './column-toggles.html',
  styleUrl: './column-toggles.css',
})
export class ColumnToggles {
  /** Outside a table. */
  readonly table = input<TableRef>();

  protected readonly keys = CommonTK;
  /**
   * Optional, because outside a table there is no provider and injecting would throw.
   */
  private readonly enclosing = inject(TableRef, { optional: true });
  /**
   * The input wins over the enclosing table. One of them has to be there, as the `!` checks
   * nothing when the code runs.
   */
  protected readonly shown = computed(() => this.table() ?? this.enclosing!);

  protected toggle(name: string, visible: boolean): void {
    this.shown().updateVisibleColumns([{ name, visible }]);
  }
}
