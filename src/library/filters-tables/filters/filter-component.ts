import { Directive, Signal, computed, input, model } from '@angular/core';
import { FilterMode } from '@library/foundation/filters/filter-mode';
import type { FilterEntry } from './filter-entry';

/** A part of a filter's value as it is shown, and what stays of the value without it. */
export interface FilterChip<Value> {
  text: string;
  rest?: Value;
}

export interface ChippedFilter<Value> {
  chips(): FilterChip<Value>[];
  value: { set(value: Value | undefined): void };
}

/** What the filters have in common: each edits its value, or shows it in parts that can be taken away. */
@Directive({ host: { '[style.display]': "isEdited() ? 'block' : 'contents'" } })
export abstract class FilterComponent<Value> implements ChippedFilter<Value> {
  readonly mode = input(FilterMode.Input);
  readonly entry = input<FilterEntry>();
  /** Nothing while the filter is not set. */
  readonly value = model<Value | null>();

  abstract readonly chips: Signal<FilterChip<Value>[]>;

  protected readonly isEdited = computed(() => this.mode() === FilterMode.Input);
  protected readonly label = computed(() => this.entry()?.label ?? '');
}

/** A list that can lose each of its items; without any it is not set. */
export function chipsOf<Item>(
  items: readonly Item[] | null | undefined,
  textOf: (item: Item) => string,
): FilterChip<Item[]>[] {
  return (items ?? []).map((item, index, all) => ({
    text: textOf(item),
    rest: all.length > 1 ? all.toSpliced(index, 1) : undefined,
  }));
}

/** A list as a filter reports it. */
export const listOrNothing = <Item>(items?: readonly Item[] | null): Item[] | undefined =>
  items?.length ? [...items] : undefined;
