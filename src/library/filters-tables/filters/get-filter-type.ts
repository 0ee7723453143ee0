import { FieldType } from '@sdk';
import { FilterType } from '@library/foundation/filters/filter-type';

const filterTypes: Partial<Record<FieldType, FilterType>> = {
  [FieldType.Text]: FilterType.Text,
  [FieldType.MultiText]: FilterType.Text,
  [FieldType.Phone]: FilterType.Text,
  [FieldType.Email]: FilterType.Text,
  [FieldType.Website]: FilterType.Text,
  [FieldType.TextArray]: FilterType.TextArray,
  [FieldType.Date]: FilterType.DateRange,
  [FieldType.Time]: FilterType.TimeRange,
  [FieldType.DateTime]: FilterType.DatetimeRange,
  [FieldType.ZonedDateTime]: FilterType.ZonedDatetimeRange,
  [FieldType.Hierarchy]: FilterType.HierarchyUnit,
  [FieldType.Number]: FilterType.NumberRange,
  [FieldType.Cost]: FilterType.Cost,
  [FieldType.Bool]: FilterType.Bool,
  [FieldType.Choice]: FilterType.Choice,
  [FieldType.MultiChoice]: FilterType.OptionArray,
  [FieldType.Lookup]: FilterType.DataSeedArray,
};

/** Where the options come from a source, they are searched. */
export function getFilterType(type: FieldType, hasSource: boolean): FilterType {
  if (hasSource && type === FieldType.Choice) return FilterType.DataSeed;
  if (hasSource && type === FieldType.MultiChoice) return FilterType.DataSeedArray;
  const filterType = filterTypes[type];
  if (!filterType) throw new Error(`property type ${type} not recognized`);
  return filterType;
}
