/*
 * Picks the filter for a type of field: a source turns choices into filters by record, otherwise
 * the traits of the field decide, and a type without a filter there throws.
 */
import { FieldType } from '@sdk';
import { FilterType } from '@library/foundation/filters/filter-type';
import { traitsOf } from '@library/foundation/records/field-types';

/** Where the options come from a source, they are searched. */
export function getFilterType(type: FieldType, hasSource: boolean): FilterType {
  if (hasSource && type === FieldType.Choice) return FilterType.DataSeed;
  if (hasSource && type === FieldType.MultiChoice) return FilterType.DataSeedArray;
  const filterType = traitsOf(type)?.filter?.type;
  if (!filterType) throw new Error(`property type ${type} not recognized`);
  return filterType;
}
