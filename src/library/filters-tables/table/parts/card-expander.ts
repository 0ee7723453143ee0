/*
 * Offers a button that turns `expanded` of one row's context over through the table.
 * `RowDescription` reads that flag and then lists the hidden columns too. Whether there is
 * anything to expand is decided by `canExpand`, which the menu above the list shares, so that both
 * appear under the same condition.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import type { TableRowContext } from '../table-config';
import { TableRef } from '../table-ref';

/** Shows and hides the hidden columns of one item of a list. */
@Component({
  selector: 'kn-table-card-expander',
  imports: [Icon, TranslatePipe],
  template: `
    @if (isOffered()) {
      @let isExpanded = context().expanded;
      <button
        type="button"
        class="kn-action"
        [title]="(isExpanded ? keys.ActionCollapseAll : keys.ActionExpandAll) | translate"
        [attr.aria-expanded]="isExpanded"
        (click)="table.toggleCardExpanded(context())"
      >
        <kn-icon name="collapse" [class.turned]="!isExpanded" />
      </button>
    }
  `,
  styles: `
    kn-icon {
      transition: rotate 0.2s;
    }

    .turned {
      rotate: 180deg;
    }
  `,
})
export class CardExpander {
  /**
   * Has to be the context of the table's own row: a copy would leave the description of the row
   * unchanged.
   */
  readonly context = input.required<TableRowContext>();

  protected readonly keys = SharedTermsTK;
  protected readonly table = inject(TableRef);
  /**
   * Needs both `cardExpands` and at least one hidden column, so the button goes away once the user
   * shows them all. `canExpand` stands below the class, which works because it is called only when
   * this is read.
   */
  protected readonly isOffered = computed(() => canExpand(this.table));
}

/** Whether items have more to show than they do at first. */
export const canExpand = (table: TableRef): boolean =>
  !!table.config().cardExpands && table.columns().some(({ hidden }) => hidden);
