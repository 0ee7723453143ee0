/*
 * Lays the items of a repeat side by side, with the fields to show and the item names coming from
 * ItemTable. Its own display provider makes the cells below it show texts for pictures and links.
 * Clicks and removals are reported through outputs, so the parent stays in charge of the list.
 */
import { Component, booleanAttribute, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { WideContent } from '@library/kit/wide-content/wide-content';
import { RepeatItem } from '@library/form-engine/field-node/repeat-items';
import { ItemCell } from '../item-table/item-cell';
import { itemDisplayProvider } from '../item-table/repeat-data-display-component-registry';
import { ItemHeading } from '../item-table/item-heading';
import { ItemTable } from '../item-table/item-table';

/** The items of a repeat side by side. */
@Component({
  selector: 'kn-repeat-columns',
  imports: [Icon, ItemCell, ItemHeading, TranslatePipe, WideContent],
  templateUrl: './repeat-columns.html',
  styleUrl: './repeat-columns.css',
  providers: [itemDisplayProvider],
})
export class RepeatColumns extends ItemTable {
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly columnClick = output<number>();

  protected readonly keys = SharedTermsTK;
  /**
   * Keeps the item itself and not its position, so the mark stays right when an earlier item is
   * removed.
   */
  protected readonly hovered = signal<RepeatItem | undefined>(undefined);
}
