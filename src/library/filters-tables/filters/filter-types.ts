import { FieldType } from '@sdk';
import { FilterType } from '@library/foundation/filters/filter-type';

/** What the application knows of a type of filter, besides its component and what it asks the platform. */
interface FilterTypeTraits {
  /** Its value, or the two ends of its range. */
  holds: 'text' | 'number' | 'zoned' | 'amount' | 'unit' | 'record' | 'records' | 'options' | 'texts';
  isRange: boolean;
  /** The type of field that edits such a value; nothing where the user chooses one. */
  input: FieldType | null;
}

// prettier-ignore
export const filterTypes: Record<FilterType, FilterTypeTraits> = {
  Text:               { holds: 'text',    isRange: false, input: FieldType.Text },
  TextArray:          { holds: 'texts',   isRange: false, input: null },
  Number:             { holds: 'number',  isRange: false, input: FieldType.Number },
  NumberRange:        { holds: 'number',  isRange: true,  input: FieldType.Number },
  Cost:               { holds: 'amount',  isRange: false, input: FieldType.Cost },
  Date:               { holds: 'text',    isRange: false, input: FieldType.Date },
  DateRange:          { holds: 'text',    isRange: true,  input: FieldType.Date },
  Time:               { holds: 'text',    isRange: false, input: FieldType.Time },
  TimeRange:          { holds: 'text',    isRange: true,  input: FieldType.Time },
  Datetime:           { holds: 'text',    isRange: false, input: FieldType.DateTime },
  DatetimeRange:      { holds: 'text',    isRange: true,  input: FieldType.DateTime },
  ZonedDatetime:      { holds: 'zoned',   isRange: false, input: FieldType.ZonedDateTime },
  ZonedDatetimeRange: { holds: 'zoned',   isRange: true,  input: FieldType.ZonedDateTime },
  Bool:               { holds: 'text',    isRange: false, input: null },
  Choice:             { holds: 'text',    isRange: false, input: null },
  UserStatus:         { holds: 'text',    isRange: false, input: null },
  OptionArray:        { holds: 'options', isRange: false, input: null },
  HierarchyUnit:      { holds: 'unit',    isRange: false, input: null },
  DataSeed:           { holds: 'record',  isRange: false, input: null },
  DataSeedArray:      { holds: 'records', isRange: false, input: null },
  User:               { holds: 'records', isRange: false, input: null },
  Company:            { holds: 'records', isRange: false, input: null },
};
