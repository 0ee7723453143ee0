import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import type { TableRowContext } from '../table-config';
import { TableRef } from '../table-ref';

/** Shows and hides the hidden columns of one item, or of all without one. */
@Component({
  selector: 'kn-table-card-expander',
  imports: [Icon, TranslatePipe],
  template: `
    @if (isOffered()) {
      <button
        type="button"
        class="kn-action"
        [title]="(isExpanded() ? keys.ActionCollapseAll : keys.ActionExpandAll) | translate"
        [attr.aria-expanded]="isExpanded()"
        (click)="shown().toggleCardExpanded(context())"
      >
        <kn-icon name="collapse" [class.turned]="!isExpanded()" />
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
  readonly context = input<TableRowContext>();
  /** Outside a table. */
  readonly table = input<TableRef>();

  protected readonly keys = SharedTermsTK;
  private readonly enclosing = inject(TableRef, { optional: true });
  protected readonly shown = computed(() => this.table() ?? this.enclosing!);

  protected readonly isOffered = computed(
    () =>
      this.shown().config().cardExpands &&
      this.shown()
        .columns()
        .some(({ hidden }) => hidden),
  );
  protected readonly isExpanded = computed(() => this.context()?.expanded ?? this.shown().cardsExpanded);
}
