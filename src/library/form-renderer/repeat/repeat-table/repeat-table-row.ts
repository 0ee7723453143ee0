/*
 * Presents one item as a table row and reports what is pressed. Everything it shows comes in
 * through inputs, and the class alters no list itself: removal is only emitted, for the holder of
 * the row to carry out.
 */
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Pressable } from '@library/kit/pressable/pressable';
import { RuntimeField } from '@library/data/runtime-definition';
import { RepeatItem } from '@library/form-engine/field-node/repeat-items';
import { ItemCell } from '../item-table/item-cell';
import { ItemColumn, headingOf } from '../item-table/item-column';

/** One item. A press on it asks to open it. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- a table takes no other elements
  selector: 'tr[kn-repeat-table-row]',
  imports: [Icon, ItemCell, TranslatePipe],
  templateUrl: './repeat-table-row.html',
  styleUrl: './repeat-table-row.css',
  hostDirectives: [Pressable],
  host: { role: 'row' },
})
export class RepeatTableRow {
  readonly item = input.required<RepeatItem>();
  readonly name = input.required<string>();
  /** The repeat. */
  readonly field = input.required<RuntimeField>();
  readonly columns = input.required<ItemColumn[]>();
  /**
   * Holds the column objects themselves, so a lookup succeeds only with the same instances as in
   * columns.
   */
  readonly hiddenColumns = input<ReadonlySet<ItemColumn>>(new Set());
  readonly remove = output<void>();

  protected readonly keys = SharedTermsTK;
  protected readonly headingOf = headingOf;
  protected readonly isDisabled = computed(() => {
    const { control } = this.item();
    // Read only for the dependency: a new revision makes the computed ask for disabled again.
    control.revision();
    return control.disabled;
  });

  /** The press doesn't open the item. */
  protected removeItem(click: Event): void {
    click.stopPropagation();
    // Carries no item, as the listener is bound per row and knows which one it is.
    this.remove.emit();
  }
}
