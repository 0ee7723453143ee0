import { FieldType } from '@sdk';
import { FormDataMetadataField } from '@library/foundation/records/form-data-metadata-field';

/** Types that may be shown as a column. */
export const AS_DISPLAY_FIELD_TYPES: readonly FieldType[] = [
  FieldType.Text,
  FieldType.MultiText,
  FieldType.Date,
  FieldType.Time,
  FieldType.DateTime,
  FieldType.ZonedDateTime,
  FieldType.Cost,
  FieldType.Number,
  FieldType.Phone,
  FieldType.Email,
  FieldType.Website,
  FieldType.Bool,
  FieldType.Choice,
  FieldType.MultiChoice,
  FieldType.Lookup,
  FieldType.GeoLocation,
  FieldType.Address,
  FieldType.TextArray,
  FieldType.Hierarchy,
  FieldType.ImageList,
  FieldType.SoundList,
  FieldType.VideoList,
  FieldType.FileList,
  FieldType.Link,
  FieldType.Repeat,
];

/** Types of a bucket's fields that hold a value. */
export const BUCKET_PROPERTY_FIELD_TYPES: readonly FieldType[] = [
  ...AS_DISPLAY_FIELD_TYPES,
  FieldType.Signature,
  FieldType.Step,
];

export const AS_SORT_FIELD_TYPES: readonly FieldType[] = [
  FieldType.Text,
  FieldType.MultiText,
  FieldType.Date,
  FieldType.Time,
  FieldType.DateTime,
  FieldType.Number,
  FieldType.Email,
  FieldType.Website,
  FieldType.Lookup,
];

/** Types that the user may filter by. */
export const AS_INPUT_FILTER_FIELD_TYPES: readonly FieldType[] = [
  FieldType.TextArray,
  FieldType.Date,
  FieldType.Time,
  FieldType.DateTime,
  FieldType.ZonedDateTime,
  FieldType.Lookup,
  FieldType.Bool,
  FieldType.Choice,
  FieldType.MultiChoice,
  FieldType.Hierarchy,
];

/** Types that may be in the fixed filter of a configuration. */
export const AS_STATIC_FILTER_FIELD_TYPES: readonly FieldType[] = [
  ...AS_INPUT_FILTER_FIELD_TYPES,
  FieldType.Text,
  FieldType.MultiText,
  FieldType.Number,
  FieldType.Cost,
];

/** Metadata that a bucket offers only where a property says so itself. */
export const EXCLUDED_BUCKET_METADATA: readonly string[] = [
  FormDataMetadataField.OpenedAt,
  FormDataMetadataField.CompletedAt,
  FormDataMetadataField.Action,
  FormDataMetadataField.Bucket,
  FormDataMetadataField.StoredAt,
  FormDataMetadataField.Seq,
  FormDataMetadataField.History,
  FormDataMetadataField.Rev,
  FormDataMetadataField.Origin,
];
