/*
 * Holds what the tables of a repeat share: the inputs, the report of a removal, the choice of
 * columns and the names of items. Subclasses add the layout and read columns and nameOf.
 */
import { Directive, computed, inject, input, output } from '@angular/core';
import { RuntimeField } from '@library/data/runtime-definition';
import { RepeatItem } from '@library/form-engine/field-node/repeat-items';
import { FormService } from '@library/form-engine/form/form-service';
import { itemTitle } from '../repeat-form/item-title';
import { ItemColumn, seedColumns } from './item-column';

/** The base of the tables that show the items of a repeat. */
@Directive()
export abstract class ItemTable {
  /** The repeat. */
  readonly field = input.required<RuntimeField>();
  readonly items = input.required<readonly RepeatItem[]>();
  readonly remove = output<RepeatItem>();

  private readonly formService = inject(FormService);

  /**
   * Values of the source record come first, then the answers. A field without an identifier or
   * without a grant gets no column.
   */
  protected readonly columns = computed((): ItemColumn[] => {
    const { sourceConfig, fields } = this.field();
    const shown = fields.filter((field) => field.identifier && this.formService.isGranted(field));
    return [...(sourceConfig ? seedColumns(sourceConfig) : []), ...shown.map((field) => ({ field }))];
  });

  protected nameOf({ record }: RepeatItem, index: number): string {
    return itemTitle(this.field(), record, index);
  }
}
