import { FieldType } from '@sdk';
import { fieldTypesWith } from '@library/foundation/records/field-types';
import { FormDataMetadataField } from '@library/foundation/records/form-data-metadata-field';

/** Types of a bucket's fields that hold a value. */
export const BUCKET_PROPERTY_FIELD_TYPES: readonly FieldType[] = fieldTypesWith(({ column }) => !!column);

/** Types that may be shown as a column. */
export const AS_DISPLAY_FIELD_TYPES: readonly FieldType[] = fieldTypesWith(
  ({ column }) => column === 'shown' || column === 'sorted',
);

export const AS_SORT_FIELD_TYPES: readonly FieldType[] = fieldTypesWith(({ column }) => column === 'sorted');

/** Types that the user may filter by. */
export const AS_INPUT_FILTER_FIELD_TYPES: readonly FieldType[] = fieldTypesWith(
  ({ filter }) => !!filter?.isOffered,
);

/** Types that may be in the fixed filter of a configuration. */
export const AS_STATIC_FILTER_FIELD_TYPES: readonly FieldType[] = fieldTypesWith(
  ({ filter }) => !!filter?.operators,
);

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
