import { Signal, computed } from '@angular/core';
import { DataSeed } from '@sdk';
import { DataSearch } from '@library/data/data-search';
import type { FilterEntry } from '../filter-entry';

/** Finds what a filter can be set to. `owner` names who complains of a filter without a loader. */
export class SeedSearch extends DataSearch<DataSeed> {
  readonly minLength = computed(() => this.entry()?.searchMinLength ?? 0);

  constructor(
    private readonly entry: Signal<FilterEntry | undefined>,
    owner: string,
  ) {
    super(async (text, signal) => {
      const loader = entry()?.loader;
      if (!loader) console.error(`${owner}: Loader not provided`);
      return loader?.search(text, undefined, undefined, signal);
    });
  }
}
