/*
 * Offers a filter for a property of a data descriptor, if the property is meant to have one. The
 * kind of record, the field type and the identifier together decide which filter type fits and
 * where the query looks. The config made from them goes to the injected entry adapter, which
 * builds the filter. A property that isn't an input filter gives an unavailable filter silently,
 * one that fails on the way gives it with a warning.
 */
import { inject } from '@angular/core';
import { DataSourceType, FieldType, QueryOperators } from '@sdk';
import { FilterType } from '@library/foundation/filters/filter-type';
import { CollectionItemMetadataField } from '@library/foundation/records/collection-item-metadata-field';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { DATA_SEED_ID } from '@library/foundation/records/data-seed-keys';
import { FormDataMetadataField } from '@library/foundation/records/form-data-metadata-field';
import { UserInfoField } from '@library/foundation/records/user-info-field';
import type { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import type { SourceConfig } from '@library/data/sources/source-config';
import { FilterEntry, unavailableFilter } from './filter-entry';
import { FilterEntryAdapter } from './filter-entry-adapter';
import type {
  FilterEntryDataDescriptorAdapter,
  FilterEntryDataDescriptorAdapterConfig,
} from './filter-entry-data-descriptor-adapter';
import { getFilterType } from './get-filter-type';

/** Times of users, companies and items; those of submissions are known without their kind. */
const recordTimes: readonly string[] = [
  UserInfoField.CreatedAt,
  UserInfoField.LastModifiedAt,
  CollectionItemMetadataField.LastPublishedAt,
];

/** Needs an injection context. */
export class KnFilterEntryDataDescriptorAdapter implements FilterEntryDataDescriptorAdapter {
  private readonly filterEntryAdapter = inject(FilterEntryAdapter);

  transform({ descriptorProperty, ...config }: FilterEntryDataDescriptorAdapterConfig): FilterEntry {
    // Needed only for the unavailable filter below. The descriptor of the visible filter overrides
    // the property, and spreading an undefined one does no harm.
    const { identifier = '', label } = { ...descriptorProperty, ...config.visibleFilterDescriptor };
    if (descriptorProperty?.asInputFilter)
      try {
        // The config is made inside the try as well, because finding a filter type can throw, as
        // it does for a Signature.
        return this.filterEntryAdapter.transform(toEntryConfig({ descriptorProperty, ...config }));
      } catch (error) {
        const reason = error instanceof Error ? error.message : String(error);
        console.warn(`KnFilterEntryDataDescriptorAdapter: ${reason}`);
      }
    return unavailableFilter(identifier, label);
  }
}

function toEntryConfig({
  descriptorType,
  descriptorProperty,
  ...config
}: FilterEntryDataDescriptorAdapterConfig & { descriptorProperty: DataPropertyDescriptor }) {
  const { identifier, label = '', options, sourceConfig, hierarchyConfig, type } = descriptorProperty;
  const isBucket = descriptorType === DataDescriptorType.Bucket;
  // A new object, so that setting the operator and hierarchy below leaves the descriptor of the
  // caller unchanged.
  const descriptor = {
    identifier,
    ...config.visibleFilterDescriptor,
    queryIdentifier: queryIdentifierOf(descriptorProperty, descriptorType),
  };
  // Looks at the declared type, not the amended one: a record with a MultiChoice holds several
  // options, while one with a Choice holds a single option and is asked with "in", even if several
  // can be picked.
  if (isBucket && type === FieldType.MultiChoice) descriptor.queryOperator = QueryOperators.Contains;
  const filterType = filterTypeOf(descriptorProperty, descriptorType);
  // A hierarchy given by the visible filter goes before that of the property.
  if (filterType === FilterType.HierarchyUnit) descriptor.hierarchyConfig ??= hierarchyConfig;
  // The given config is spread first, so that what was worked out here wins. For records other
  // than those of a Bucket, holdsInstants is true for createdAt and false for claims.birth; for a
  // Bucket it stays undefined, as the kind alone doesn't settle it.
  return {
    ...config,
    type: filterType,
    identifier,
    label,
    options,
    source: sourceConfig,
    visibleFilterDescriptor: descriptor,
    holdsInstants: isBucket ? undefined : recordTimes.includes(identifier),
  };
}

function queryIdentifierOf(
  { identifier, type, sourceConfig }: DataPropertyDescriptor,
  kind: DataDescriptorType,
): string | undefined {
  // Naming the identifier itself keeps the entry adapter from adding ".id" to it, as it does for
  // other hierarchy filters. The query becomes descs(units,u1), not one on units.id.
  if (isUnitsOfUser(identifier, kind)) return identifier;
  const isUser = type === FieldType.Text && sourceConfig?.type === DataSourceType.Users;
  // Holds only if the source takes the id of its seeds from the id of the user. Testing isUser
  // first keeps mappingsTo from being read on a missing source.
  const isKnownById = isUser && sourceConfig.mappingsTo[DATA_SEED_ID]?.from === UserInfoField.Id;
  return isKnownById ? `${identifier}.${UserInfoField.Id}` : undefined;
}

const isUnitsOfUser = (identifier: string, kind: DataDescriptorType) =>
  kind === DataDescriptorType.Users && identifier === UserInfoField.Units;

function filterTypeOf(property: DataPropertyDescriptor, kind: DataDescriptorType): FilterType {
  const { identifier, sourceConfig } = property;
  const type = amendedType(property, kind);
  // The kind of record is asked first, so that a text known to hold a user or a company doesn't
  // become a plain text filter.
  return filterTypeByKind(identifier, type, kind, sourceConfig) ?? getFilterType(type, !!sourceConfig);
}

/** A choice is filtered by several of its options at once. */
function amendedType({ identifier, type, sourceConfig }: DataPropertyDescriptor, kind: DataDescriptorType) {
  if (type !== FieldType.Choice) return type;
  switch (kind) {
    case DataDescriptorType.Bucket:
      // With a source, x is treated as a lookup, while x._id already points at the id and is
      // treated as a choice of several. Both end up as a filter for several seeds.
      return sourceConfig && !identifier.endsWith(`.${DATA_SEED_ID}`)
        ? FieldType.Lookup
        : FieldType.MultiChoice;
    case DataDescriptorType.Users:
    case DataDescriptorType.Company:
      // A choice such as claims.x can be filtered by several options. Others keep their type, on
      // which filterTypeByKind relies to recognise the status of a user.
      return /^claims./.test(identifier) ? FieldType.MultiChoice : type;
    default:
      return type;
  }
}

/** What some kinds of records hold under the name of a simpler type. */
function filterTypeByKind(
  identifier: string,
  type: FieldType,
  kind: DataDescriptorType,
  sourceConfig?: SourceConfig,
): FilterType | undefined {
  const isText = type === FieldType.Text;
  if (kind === DataDescriptorType.Bucket && isText) {
    const { CreatedBy, LastModifiedBy } = FormDataMetadataField;
    // Tested before the source, because these two hold users even if the property names no source;
    // the entry adapter then takes its default one.
    if ([CreatedBy, LastModifiedBy].some((user) => user === identifier)) return FilterType.User;
    if (sourceConfig?.type === DataSourceType.Company) return FilterType.Company;
    if (sourceConfig?.type === DataSourceType.Users) return FilterType.User;
  }
  if (kind === DataDescriptorType.Users) {
    // These go by identifier and field type together, so a property of the same name but another
    // type falls through to the general rule.
    if (isText && identifier === UserInfoField.Company) return FilterType.Company;
    if (isText && identifier === UserInfoField.Manager) return FilterType.User;
    if (type === FieldType.TextArray && isUnitsOfUser(identifier, kind)) return FilterType.HierarchyUnit;
    if (type === FieldType.Choice && identifier === 'status') return FilterType.UserStatus;
  }
  return undefined;
}
