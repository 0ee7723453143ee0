import { Directive, computed, inputBinding, outputBinding } from '@angular/core';
import { FieldType } from '@sdk';
import { FilterType } from '@library/foundation/filters/filter-type';
import { FilterChip, FilterComponent } from '../filter-component';

const inputTypes: Partial<Record<FilterType, FieldType>> = {
  [FilterType.Text]: FieldType.Text,
  [FilterType.Number]: FieldType.Number,
  [FilterType.Cost]: FieldType.Cost,
  [FilterType.Date]: FieldType.Date,
  [FilterType.Time]: FieldType.Time,
  [FilterType.Datetime]: FieldType.DateTime,
  [FilterType.ZonedDatetime]: FieldType.ZonedDateTime,
};

/** Filters by one value, which a field of its type edits. */
@Directive()
export abstract class SingleValueFilter<Value> extends FilterComponent<Value> {
  readonly chips = computed((): FilterChip<Value>[] => {
    const text = this.textOf(this.value());
    return text ? [{ text: `${this.label()}: ${text}` }] : [];
  });

  protected readonly inputType = computed(() => inputTypes[this.entry()?.type ?? FilterType.Text]!);
  protected readonly link = {
    bindings: [
      inputBinding('value', this.value),
      outputBinding<Value | undefined>('valueChange', (value) => this.value.set(value)),
    ],
  };

  /** Nothing for a value that counts as none. */
  protected abstract textOf(value: Value | null | undefined): string | undefined;
}
