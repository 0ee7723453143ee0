/*
 * Gathers refreshing, expanding and choosing columns in one menu. Each option carries its own
 * `run`, so the template only calls it on the one selected and needs no list of cases. Expanding
 * and the columns act on the table passed in, while refreshing is only reported to the parent.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { DropMenu } from '@library/kit/drop-menu/drop-menu';
import { ModalService } from '@library/kit/modal/modal.service';
import { ColumnsModal } from '../columns/columns-modal';
import type { TableRef } from '../table-ref';
import { canExpand } from './card-expander';

/** By name what a phone has no room for above a list. */
@Component({
  selector: 'kn-table-more',
  imports: [DropMenu],
  template: `<kn-drop-menu [options]="options()" (selected)="$event.run()" />`,
})
export class MoreMenu {
  readonly table = input.required<TableRef>();
  readonly refresh = output<void>();

  private readonly modals = inject(ModalService);
  private readonly text = injectText();

  /**
   * Options that don't apply come out as a falsy value and are filtered at the end: a table
   * without hidden columns and without `columnToggles` leaves only the refresh.
   */
  protected readonly options = computed(() => {
    const table = this.table();
    // The label names what a press will do, so expanded cards offer to collapse. Called without a
    // context, `toggleCardExpanded` isn't bound to one row as it is in `CardExpander`.
    const expanding = table.cardsExpanded ? SharedTermsTK.ActionCollapseAll : SharedTermsTK.ActionExpandAll;
    return [
      this.option(SharedTermsTK.ActionRefresh, 'refreshApp', () => this.refresh.emit()),
      canExpand(table) && this.option(expanding, 'collapse', () => table.toggleCardExpanded()),
      table.config().columnToggles &&
        this.option(CommonTK.TableActionToggleVisibleColumn, 'view', () =>
          this.modals.openFit(ColumnsModal, table),
        ),
    ].filter((option) => !!option);
  });

  /**
   * The menu gets finished text, so the key is translated here and not in the template.
   */
  private option(key: string, icon: string, run: () => unknown) {
    return { label: this.text(key), icon, run };
  }
}
