/*
 * Searches a source through the entry's loader and lets the user pick one record. SeedSearch runs
 * the search and reports its progress and failure to the field; a pick becomes the value, from
 * which the single chip is made.
 */
import { Component, computed } from '@angular/core';
import { DataSeed } from '@sdk';
import { Autocomplete } from '@library/inputs/autocomplete/autocomplete';
import { ChipRow } from '../chip-row/chip-row';
import { FilterChip, FilterComponent } from '../filter-component';
import { SeedSearch } from './seed-search';

/** Filters by one record of a source. */
@Component({
  selector: 'kn-filter-autocomplete',
  imports: [Autocomplete, ChipRow],
  template: `
    @if (isEdited()) {
      <kn-autocomplete
        nameProperty="_display"
        [label]="label()"
        [minSearchLength]="search.minLength()"
        [options]="search.found()"
        [inProgress]="search.isRunning()"
        [failure]="search.failure()"
        [value]="value()"
        (searchChange)="search.search($event)"
        (valueChange)="choose($event)"
      />
    } @else {
      <kn-filter-chip-row [filter]="this" />
    }
  `,
})
export class AutocompleteFilter extends FilterComponent<DataSeed> {
  readonly chips = computed((): FilterChip<DataSeed>[] => {
    const seed = this.value();
    return seed ? [{ text: `${this.label()}: ${seed._display}` }] : [];
  });

  /**
   * Takes the signal and not its current entry, so each search uses the loader of that moment.
   */
  protected readonly search = new SeedSearch(this.entry, 'FilterAutoCompleteComponent');

  protected choose(seed: unknown): void {
    // Null becomes undefined, the form in which the filters here hold no value.
    this.value.set((seed as DataSeed | null) ?? undefined);
  }
}
