import { InjectionToken, Type } from '@angular/core';
import type { FilterEntry } from './filter-entry';

export interface FilterRegistry {
  /** The component that edits and shows the entry's value; nothing for a type that has none. */
  get(entry: FilterEntry): Type<unknown> | undefined;
}

export const FilterRegistry = new InjectionToken<FilterRegistry>('FilterRegistry');
