/*
 * Offers the sortable columns by name and passes the chosen one to the table's `sortMaster`, which
 * holds the sorting. The options are derived from it again, so the icon shows the present
 * direction without any state here.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { DropMenu } from '@library/kit/drop-menu/drop-menu';
import { sortIcons } from '../sort/sort-element';
import type { TableRef } from '../table-ref';

/** Sorts lists and cards, which have no headings to press. */
@Component({
  selector: 'kn-table-sort',
  imports: [DropMenu, TranslatePipe],
  template: `
    <kn-drop-menu
      icon="sort"
      [title]="keys.ActionSortBy | translate"
      [options]="options()"
      (selected)="table().sortMaster.sortBy($event.id)"
    />
  `,
})
export class SortMenu {
  readonly table = input.required<TableRef>();

  protected readonly keys = SharedTermsTK;
  protected readonly options = computed(() => {
    const table = this.table();
    const sortable = table.columns().filter(({ sortable }) => sortable);
    // The column's name serves as `id`, which is what `sortBy` gets back. Of two sortable columns
    // with one sorted, both are offered but only that one has an icon.
    return sortable.map(({ name: id, label }) => {
      const direction = table.sortMaster.directionOf(id);
      return { id, label, icon: direction ? sortIcons[direction] : undefined };
    });
  });
}
