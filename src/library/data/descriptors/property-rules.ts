/*
 * Holds the rules that turn a property into a descriptor: how it is labelled, and whether it can
 * be a column, a sort key or a filter. Each of the four resolve functions takes the property's own
 * flag first, then exceptions for certain identifiers, then the table of field types. The
 * functions keep no state and depend only on their arguments, with the kind of record deciding
 * which exceptions apply.
 */
import { FieldType, Option } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { DATA_SEED_DISPLAY } from '@library/foundation/records/data-seed-keys';
import { traitsOf } from '@library/foundation/records/field-types';
import { FormDataMetadataField } from '@library/foundation/records/form-data-metadata-field';
import { UserInfoField } from '@library/foundation/records/user-info-field';
import { SourceConfig } from '../sources/source-config';
import { DataProperty, DataPropertyDescriptor } from './data-descriptor';
import {
  AS_DISPLAY_FIELD_TYPES,
  AS_INPUT_FILTER_FIELD_TYPES,
  AS_SORT_FIELD_TYPES,
  AS_STATIC_FILTER_FIELD_TYPES,
  EXCLUDED_BUCKET_METADATA,
} from './property-types';
import { getQueryOperatorsForField } from './query-operators';

/** Says what may be done with a property; what the property says itself stands. */
export function toPropertyDescriptor(
  property: DataProperty,
  kind: DataDescriptorType,
): DataPropertyDescriptor {
  const { identifier, type, label } = property;
  // The spread comes first so that the resolved flags replace the optional ones. Operators are
  // worked out apart from the flags: a bucket's Rev, a text, has operators although asStaticFilter
  // is false by default.
  return {
    ...property,
    display: propertyDisplay(identifier, label),
    icon: propertyIcon(identifier, type, kind),
    asDisplay: resolveAsDisplay(property, kind),
    asSort: resolveAsSort(property, kind),
    asStaticFilter: resolveAsStaticFilter(property, kind),
    asInputFilter: resolveAsInputFilter(property, kind),
    operators: getQueryOperatorsForField(type, identifier, kind),
  };
}

export function resolveAsDisplay(property: DataProperty, kind: DataDescriptorType): boolean {
  // Outside buckets a link is a column only if the property itself sets asDisplay.
  const isForeignLink = property.type === FieldType.Link && kind !== DataDescriptorType.Bucket;
  return (
    property.asDisplay ??
    (!isForeignLink && !isExcluded(property, kind) && AS_DISPLAY_FIELD_TYPES.includes(property.type))
  );
}

export function resolveAsSort(property: DataProperty, kind: DataDescriptorType): boolean {
  // With `??` an explicit false stands as well; only a missing flag falls through to the rules.
  return property.asSort ?? (!isExcluded(property, kind) && AS_SORT_FIELD_TYPES.includes(property.type));
}

/**
 * A user's units pass whatever their type, as getQueryOperatorsForField has operators of their own
 * for them.
 */
export function resolveAsStaticFilter(property: DataProperty, kind: DataDescriptorType): boolean {
  return (
    property.asStaticFilter ??
    (isUserUnits(property, kind) ||
      (!isExcluded(property, kind) && AS_STATIC_FILTER_FIELD_TYPES.includes(property.type)))
  );
}

export function resolveAsInputFilter(property: DataProperty, kind: DataDescriptorType): boolean {
  // Lets CreatedBy and LastModifiedBy be offered whatever the table says of their type. Users' Id
  // and Manager get no such exception and go by type.
  const isRecordUser =
    kind === DataDescriptorType.Bucket && userReferenceKey(property.identifier, kind) !== undefined;
  return (
    property.asInputFilter ??
    (isRecordUser ||
      isUserUnits(property, kind) ||
      (!isExcluded(property, kind) && AS_INPUT_FILTER_FIELD_TYPES.includes(property.type)))
  );
}

/** The property that identifies the user whom the given property refers to. */
export function userReferenceKey(identifier: string, kind: DataDescriptorType): UserInfoField | undefined {
  const { Id, Manager, Username } = UserInfoField;
  const { CreatedBy, LastModifiedBy } = FormDataMetadataField;
  const isOneOf = (...identifiers: string[]) => identifiers.includes(identifier);
  // The same identifier can mean something else in another kind, so both are compared. Collections
  // and companies have no user references here.
  if (kind === DataDescriptorType.Users && isOneOf(Id, Manager)) return Id;
  if (kind === DataDescriptorType.Bucket && isOneOf(CreatedBy, LastModifiedBy)) return Username;
  return undefined;
}

export function propertyDisplay(identifier: string, label = '', shortLabel?: string): string {
  // 'State' and 'state' give 'State (state)'. An empty short label falls back to the label;
  // without either, the text starts with a space.
  return `${shortLabel || label} (${identifier})`;
}

export function propertyIcon(
  identifier: string,
  type: FieldType,
  kind: DataDescriptorType,
): string | undefined {
  return userReferenceKey(identifier, kind) ? 'user' : (traitsOf(type)?.icon ?? undefined);
}

/** A property with a source has no options; one that is true or false has Yes and No. */
export function propertyOptions(
  type: FieldType,
  translate: (key: string) => string,
  options?: Option[],
  sourceConfig?: SourceConfig,
): Option[] | undefined {
  if (sourceConfig) return undefined;
  // An empty list counts as none for a Bool, which then gets Yes and No; other types get their
  // options back as they are, even undefined.
  if (options?.length || type !== FieldType.Bool) return options;
  return [
    { identifier: 'true', name: translate(CommonTK.YesLabel) },
    { identifier: 'false', name: translate(CommonTK.NoLabel) },
  ];
}

const isUserUnits = ({ identifier }: DataProperty, kind: DataDescriptorType) =>
  kind === DataDescriptorType.Users && identifier === UserInfoField.Units;

/** Internal metadata, and display texts that no query can ask for. */
const isExcluded = ({ identifier, isExpression }: DataProperty, kind: DataDescriptorType) =>
  kind === DataDescriptorType.Bucket &&
  (EXCLUDED_BUCKET_METADATA.includes(identifier) ||
    (isExpression === true && identifier.endsWith(DATA_SEED_DISPLAY)));
