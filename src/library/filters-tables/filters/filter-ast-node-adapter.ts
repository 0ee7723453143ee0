import { InjectionToken } from '@angular/core';
import type { AstNode } from '@sdk';
import type { FilterEntry, FilterValue } from './filter-entry';

/** Says a filter's value as conditions of a query, all of which must hold. */
export interface FilterAstNodeAdapter {
  transform(value: FilterValue, entry: FilterEntry): AstNode[];
}

export const FilterAstNodeAdapter = new InjectionToken<FilterAstNodeAdapter>('FilterAstNodeAdapter');
