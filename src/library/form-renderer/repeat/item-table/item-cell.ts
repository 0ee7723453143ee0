/*
 * Draws one table cell by reading the item's value for its column and giving each part of it to a
 * data display. A column with a field takes the answer from the item's own scope manager, any
 * other takes a value of the record through the source's mappings.
 */
import { Component, computed, inject, input } from '@angular/core';
import { isDataSeed, isNotNull } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayValue } from '@library/data/display/data-display-value';
import { RuntimeField } from '@library/data/runtime-definition';
import { DataDisplay } from '@library/display/components/data-display';
import { FieldDescriptionServiceProvider } from '@library/display/field-description-service';
import { RepeatItem } from '@library/form-engine/field-node/repeat-items';
import { ItemColumn, SeedColumn } from './item-column';

/** One value of one item. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- a table takes no other elements
  selector: 'td[kn-item-cell]',
  imports: [DataDisplay],
  template: `
    @for (value of values(); track $index) {
      <kn-data-display [data]="value" />
    }
  `,
})
export class ItemCell {
  readonly item = input.required<RepeatItem>();
  readonly column = input.required<ItemColumn>();

  private readonly display = inject(DataDisplayService);
  private readonly descriptions = inject(FieldDescriptionServiceProvider);

  protected readonly values = computed((): DataDisplayValue[] => {
    const column = this.column();
    const value = column.field ? this.getAnswer(column.field) : this.getSeedValue(column);
    // A single value becomes a list of one and a list stays as it is. Null and undefined drop out,
    // so a missing value leaves the cell empty.
    return [value].flat(1).filter(isNotNull);
  });

  private getSeedValue({ mapping, source }: SeedColumn) {
    const { record } = this.item();
    if (!isDataSeed(record)) return undefined;
    const shown = this.display.getDataSeedVisibleItems(record, source, true);
    // Matched by target name, not by position, because the visible items need not line up with the
    // columns.
    return shown.find((value) => value.mapping.to === mapping.to)?.item.data;
  }

  private getAnswer(field: RuntimeField) {
    const node = this.item().scopeManager.fields.find(field);
    // A field without a node in this item, or one that is hidden at the moment, leaves its cell
    // empty.
    if (!node?.shown()) return undefined;
    return this.descriptions.transform(node.answer.value(), node.field(), node.answer.scope)?.[0]?.data;
  }
}
