import { Directive, computed, inject } from '@angular/core';
import { idOf } from '../record-pages';
import { TableRef } from '../table-ref';
import { TableRow, nameOf } from '../table-row';

/** What the layouts of a table have in common. */
@Directive()
export abstract class Layout {
  protected readonly table = inject(TableRef);
  /** By what a place among the rows is kept. */
  protected readonly idOf = idOf;
  protected readonly visible = computed(() => this.table.columns().filter(({ hidden }) => !hidden));

  protected isClickable({ memoize }: TableRow): boolean {
    return !!memoize.href || !!this.table.config().row?.action;
  }

  /** By what its elements are kept when the rows change. */
  protected identify({ context: { index, $implicit } }: TableRow): unknown {
    const { trackByFn } = this.table.config();
    return trackByFn ? trackByFn(index, $implicit) : $implicit;
  }

  /** What a row is called, for readers of the screen. */
  protected nameOf(row: TableRow): string {
    return nameOf(row, this.visible());
  }
}
