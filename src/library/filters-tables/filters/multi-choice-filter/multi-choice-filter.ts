/*
 * Lets the user pick several of the options that the entry lists, searching them in memory without
 * a loader. A search fills `found`, a choice sets the value, and the chips follow from the value.
 */
import { Component, computed, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Chips } from '@library/inputs/chips/chips';
import { MultiChoice } from '@library/inputs/multi-choice/multi-choice';
import { ChipRow } from '../chip-row/chip-row';
import { FilterComponent, chipsOf, listOrNothing } from '../filter-component';
import type { FilterOption } from '../filter-entry';

/** Filters by some of the options. */
@Component({
  selector: 'kn-filter-multi-choice',
  imports: [ChipRow, Chips, MultiChoice, TranslatePipe],
  templateUrl: './multi-choice-filter.html',
})
export class MultiChoiceFilter extends FilterComponent<FilterOption[]> {
  readonly chips = computed(() =>
    chipsOf(this.value(), ({ identifier }) => {
      // The name is looked up among the current options, so a chosen option that is no longer
      // listed shows its identifier.
      const option = this.options().find((other) => other.identifier === identifier);
      return `${this.label()}: ${option?.name ?? identifier}`;
    }),
  );

  protected readonly options = computed(() => this.entry()?.options ?? []);
  protected readonly found = signal<FilterOption[]>([]);
  protected readonly commonTK = CommonTK;

  protected search(text = ''): void {
    const part = text.toLowerCase().trim();
    // Empty text is part of every name, so a search without text offers all options. Until the
    // first search `found` is empty.
    this.found.set(this.options().filter(({ name }) => name.toLowerCase().includes(part)));
  }

  protected choose(options: readonly unknown[] | undefined): void {
    this.value.set(listOrNothing(options as FilterOption[] | undefined));
  }
}
