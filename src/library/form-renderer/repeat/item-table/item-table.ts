import {
  Directive,
  Injector,
  OnChanges,
  OnDestroy,
  SimpleChanges,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '@library/form-engine/scope/scope';
import { FormService } from '@library/form-engine/form/form-service';
import { ItemColumn, seedColumns } from './item-column';
import { ShownItem } from './shown-item';

/** The base of the tables that show the items of a repeat. */
@Directive()
export abstract class ItemTable implements OnChanges, OnDestroy {
  /** The repeat. */
  readonly field = input.required<RuntimeField>();
  readonly items = input.required<readonly Scope[]>();
  readonly remove = output<number>();

  private readonly injector = inject(Injector);
  private readonly formService = inject(FormService);

  protected readonly shownItems = signal<readonly ShownItem[]>([]);
  protected readonly columns = computed((): ItemColumn[] => {
    const { sourceConfig, fields } = this.field();
    const shown = fields.filter((field) => field.identifier && this.formService.isGranted(field));
    return [...(sourceConfig ? seedColumns(sourceConfig) : []), ...shown.map((field) => ({ field }))];
  });

  ngOnChanges({ items }: SimpleChanges<ItemTable>): void {
    if (items) this.show(this.items());
  }

  ngOnDestroy(): void {
    this.show([]);
  }

  /** An item keeps its controls for as long as its record is in the list. */
  private show(records: readonly Scope[]): void {
    const former = new Map(this.shownItems().map((item) => [item.record, item]));
    const shown = records.map((record) => {
      const item = former.get(record);
      former.delete(record);
      return item ?? new ShownItem(this.field(), record, this.injector);
    });
    former.forEach((item) => item.destroy());
    this.shownItems.set(shown);
  }
}
