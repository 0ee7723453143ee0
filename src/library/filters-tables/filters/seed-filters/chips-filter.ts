/*
 * Searches a source through the entry's loader and lets the user gather several records.
 * SeedSearch feeds the field with matches, and the chosen list becomes the value from which the
 * chips are made.
 */
import { Component, computed } from '@angular/core';
import { DataSeed } from '@sdk';
import { Chips } from '@library/inputs/chips/chips';
import { ChipRow } from '../chip-row/chip-row';
import { FilterComponent, chipsOf, listOrNothing } from '../filter-component';
import { SeedSearch } from './seed-search';

/** Filters by some records of a source. */
@Component({
  selector: 'kn-filter-chips',
  imports: [ChipRow, Chips],
  template: `
    @if (isEdited()) {
      <kn-chips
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
export class ChipsFilter extends FilterComponent<DataSeed[]> {
  /**
   * A record known only by its id has that id as its _display, so its chip is still labelled.
   */
  readonly chips = computed(() => chipsOf(this.value(), (seed) => `${this.label()}: ${seed._display}`));

  /**
   * Gets the entry as a signal, so a later entry brings its own loader and minimum search length.
   */
  protected readonly search = new SeedSearch(this.entry, 'FilterChipsComponent');

  protected choose(seeds: readonly unknown[] | undefined): void {
    this.value.set(listOrNothing(seeds as DataSeed[] | undefined));
  }
}
