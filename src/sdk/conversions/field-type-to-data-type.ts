/*
 * Tells which data type the value of a form field has, by a fixed table from field type to data
 * type. The result can serve as the type of a descriptor for coercion, once undefined has been
 * ruled out.
 */
import { FieldType } from '../definitions/field-enums';
import { DataType } from '../values/data-type';

/**
 * Record demands an entry for each field type, so a new one does not compile until someone decides
 * whether it holds data; undefined is that decision written out. The table cannot be read
 * backwards, since Text and MultiText both become String.
 */
const dataTypes: Record<FieldType, DataType | undefined> = {
  [FieldType.Bool]: DataType.Boolean,
  [FieldType.Number]: DataType.Number,
  [FieldType.Text]: DataType.String,
  [FieldType.MultiText]: DataType.String,
  [FieldType.Date]: DataType.Date,
  [FieldType.Time]: DataType.Time,
  [FieldType.DateTime]: DataType.DateTime,
  [FieldType.ZonedDateTime]: DataType.ZonedDateTime,
  [FieldType.Phone]: DataType.Phone,
  [FieldType.Email]: DataType.Email,
  [FieldType.Website]: DataType.Website,
  [FieldType.Signature]: DataType.Signature,
  [FieldType.TextArray]: DataType.StringArray,
  [FieldType.Choice]: DataType.Choice,
  [FieldType.MultiChoice]: DataType.MultiChoice,
  [FieldType.Cost]: DataType.Cost,
  [FieldType.GeoLocation]: DataType.GeoLocation,
  [FieldType.Address]: DataType.Address,
  [FieldType.Lookup]: DataType.DataSeed,
  [FieldType.Link]: DataType.Link,
  [FieldType.Repeat]: DataType.Repeat,
  [FieldType.Hierarchy]: DataType.HierarchyUnit,
  [FieldType.FileList]: DataType.FileList,
  [FieldType.ImageList]: DataType.ImageList,
  [FieldType.SoundList]: DataType.SoundList,
  [FieldType.VideoList]: DataType.VideoList,
  [FieldType.Section]: undefined,
  [FieldType.Group]: undefined,
  [FieldType.Stepper]: undefined,
  [FieldType.Step]: undefined,
  [FieldType.ActionGroup]: undefined,
  [FieldType.Survey]: undefined,
  [FieldType.Carousel]: undefined,
  [FieldType.Content]: undefined,
  [FieldType.Separator]: undefined,
  [FieldType.LinkList]: undefined,
  [FieldType.DefinitionLink]: undefined,
};

/** Nothing for a field that only structures, presents or leads elsewhere. */
export function fieldTypeToDataType(type: FieldType): DataType | undefined {
  // Callers must handle undefined: a Section, for instance, has no value to coerce.
  return dataTypes[type];
}
