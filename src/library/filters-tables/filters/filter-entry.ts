import { InjectionToken } from '@angular/core';
import type {
  CostModelFormat,
  DataSeed,
  FieldType,
  HierarchyConfig,
  HierarchyUnitFormData,
  QueryOperators,
  ZonedDateTime,
} from '@sdk';
import { FilterType } from '@library/foundation/filters/filter-type';
import type { DataLoader } from '@library/data/loaders/data-loader';

export interface FilterOption {
  identifier: string;
  name: string;
}

/** One filter of a screen. */
export interface FilterEntry {
  type: FilterType;
  /** Names the filter's value, its parameter in the address and, without `queryIdentifier`, the property it asks for. */
  identifier: string;
  label: string;
  options?: FilterOption[];
  /** Finds what can be chosen, and reads it back by its id. */
  loader?: DataLoader;
  queryIdentifier?: string;
  /** Replaces the usual operator of the type. */
  queryOperator?: QueryOperators;
  /** The type of input for the two ends of a range. */
  inputType?: FieldType;
  /**
   * The property holds instants, shown as the device's clock has them, and no times as somebody wrote them. Known of
   * the metadata of a submission without being said.
   */
  holdsInstants?: boolean;
  format?: string;
  hierarchyConfig?: HierarchyConfig;
  searchMinLength?: number;
  /** Nobody is offered it, and what an address sets it to narrows nothing. */
  isUnavailable?: boolean;
}

/** In the place of a filter that can't be made: an address may still ask for it. */
export const unavailableFilter = (identifier: string, label = identifier): FilterEntry => ({
  type: FilterType.Text,
  identifier,
  label,
  isUnavailable: true,
});

export interface FilterRange<Bound> {
  from?: Bound | null;
  to?: Bound | null;
}

export type FilterValue =
  | string
  | number
  | string[]
  | DataSeed
  | DataSeed[]
  | FilterOption[]
  | CostModelFormat
  | HierarchyUnitFormData
  | ZonedDateTime
  | FilterRange<string | number | ZonedDateTime>;

/** The value of each filter by its identifier. What is missing, null, false, 0 or an empty text is not set. */
export type FilterValues = Record<string, FilterValue | null | undefined>;

export const isFilterSet = (value: unknown): boolean => !!value;

export const FilterEntries = new InjectionToken<FilterEntry[]>('FilterEntries');
