import { Directive, computed, inputBinding, outputBinding } from '@angular/core';
import { FilterType } from '@library/foundation/filters/filter-type';
import { FilterChip, FilterComponent } from '../filter-component';
import { filterTypes } from '../filter-types';

/** Filters by one value, which a field of its type edits. */
@Directive()
export abstract class SingleValueFilter<Value> extends FilterComponent<Value> {
  readonly chips = computed((): FilterChip<Value>[] => {
    const text = this.textOf(this.value());
    return text ? [{ text: `${this.label()}: ${text}` }] : [];
  });

  protected readonly inputType = computed(() => filterTypes[this.entry()?.type ?? FilterType.Text].input!);
  protected readonly link = {
    bindings: [
      inputBinding('value', this.value),
      outputBinding<Value | undefined>('valueChange', (value) => this.value.set(value)),
    ],
  };

  /** Nothing for a value that counts as none. */
  protected abstract textOf(value: Value | null | undefined): string | undefined;
}
