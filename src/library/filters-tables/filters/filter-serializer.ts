import { InjectionToken } from '@angular/core';
import type { FilterEntry, FilterValue, FilterValues } from './filter-entry';

/** Writes the values of filters as the texts that an address holds, and reads them back. */
export interface FilterSerializer {
  /** Gives null for a value that is not set. */
  serialize(value: FilterValue | null | undefined, entry: FilterEntry): string | null;
  /** Fetches what the text names only by its id. Gives null for a text that names no value. */
  deserialize(text: string | null | undefined, entry: FilterEntry): Promise<FilterValue | null>;
  serializeAll(values: FilterValues, entries: readonly FilterEntry[]): Record<string, string>;
  /** At once: what only a request could tell is called by its id. */
  readAll(params: Record<string, string | undefined>, entries: readonly FilterEntry[]): FilterValues;
  deserializeAll(
    params: Record<string, string | undefined>,
    entries: readonly FilterEntry[],
  ): Promise<FilterValues>;
}

export const FilterSerializer = new InjectionToken<FilterSerializer>('FilterSerializer');
