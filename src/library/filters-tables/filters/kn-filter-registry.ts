/*
 * Tells which Angular component shows the filter of an entry. The type of the entry is the only
 * thing looked at, and several types share a component. What comes back is the class, not an
 * instance, so creating it and handing it the entry is left to the caller.
 */
import { Type } from '@angular/core';
import { FilterType } from '@library/foundation/filters/filter-type';
import { ChoiceFilter } from './choice-filter/choice-filter';
import type { FilterEntry } from './filter-entry';
import type { FilterRegistry } from './filter-registry';
import { HierarchyFilter } from './hierarchy-filter/hierarchy-filter';
import { MultiChoiceFilter } from './multi-choice-filter/multi-choice-filter';
import { NumberRangeFilter } from './range-filters/number-range-filter';
import { TempoRangeFilter } from './range-filters/tempo-range-filter';
import { AutocompleteFilter } from './seed-filters/autocomplete-filter';
import { ChipsFilter } from './seed-filters/chips-filter';
import { CostFilter } from './single-value-filters/cost-filter';
import { NumberFilter } from './single-value-filters/number-filter';
import { TempoFilter } from './single-value-filters/tempo-filter';
import { TextFilter } from './single-value-filters/text-filter';
import { TextArrayFilter } from './text-array-filter/text-array-filter';

/**
 * Typed as a Record over FilterType, so the build fails when a new type has no component. Where
 * types share a component, as Bool and UserStatus do with Choice, the choice of component no
 * longer tells them apart, and the type has to be read from the entry.
 */
const components: Record<FilterType, Type<unknown>> = {
  [FilterType.Text]: TextFilter,
  [FilterType.TextArray]: TextArrayFilter,
  [FilterType.Number]: NumberFilter,
  [FilterType.NumberRange]: NumberRangeFilter,
  [FilterType.HierarchyUnit]: HierarchyFilter,
  [FilterType.Choice]: ChoiceFilter,
  [FilterType.Bool]: ChoiceFilter,
  [FilterType.UserStatus]: ChoiceFilter,
  [FilterType.DataSeed]: AutocompleteFilter,
  [FilterType.DataSeedArray]: ChipsFilter,
  [FilterType.User]: ChipsFilter,
  [FilterType.Company]: ChipsFilter,
  [FilterType.OptionArray]: MultiChoiceFilter,
  [FilterType.Cost]: CostFilter,
  [FilterType.Time]: TempoFilter,
  [FilterType.Date]: TempoFilter,
  [FilterType.Datetime]: TempoFilter,
  [FilterType.ZonedDatetime]: TempoFilter,
  [FilterType.TimeRange]: TempoRangeFilter,
  [FilterType.DateRange]: TempoRangeFilter,
  [FilterType.DatetimeRange]: TempoRangeFilter,
  [FilterType.ZonedDatetimeRange]: TempoRangeFilter,
};

export class KnFilterRegistry implements FilterRegistry {
  /**
   * A type from outside the enum, such as one from untyped data, finds no component and gives
   * undefined, which callers have to handle.
   */
  get({ type }: FilterEntry): Type<unknown> | undefined {
    return components[type];
  }
}
