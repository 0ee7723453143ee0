/*
 * Turns a fetched item into a data seed by applying the mappings of its source one after another.
 * `toDataSeed` copies the item and chooses by source type whether values are coerced, `createSeed`
 * collects the values under their target keys, and `parseValue` looks up a single value and
 * converts it if asked. The class keeps no state of its own between calls.
 */
import { Service, inject } from '@angular/core';
import {
  DataSeed,
  DataSourceType,
  FieldType,
  UserInfo,
  coerceDataToTarget,
  fieldTypeToDataType,
  getUserFullName,
  isCompanyInfo,
  isHierarchyUnitsPath,
  isManager,
  isNotNull,
  isStringTrimmedNotEmpty,
  mapClaimsToClaimsRecord,
} from '@sdk';
import { DataLookupService } from '@library/expressions/data-lookup-service';
import { DATA_SEED_DISPLAY } from '@library/foundation/records/data-seed-keys';
import { fieldTypesWith } from '@library/foundation/records/field-types';
import { DataDisplayService } from '../display/data-display-service';
import { SourceConfig, SourceConfigMapping } from './source-config';

/** Types whose values claims and account records hold as texts. */
export const COERCED_FIELD_TYPES: readonly FieldType[] = fieldTypesWith(({ texts }) =>
  texts.includes('claim'),
);

/** What a display text may be made of. */
export const DISPLAY_FIELD_TYPES: readonly FieldType[] = fieldTypesWith(({ texts }) =>
  texts.includes('title'),
);

/** Turns what a data source answers into data seeds. */
@Service()
export class DataSourceConverter {
  private readonly lookup = inject(DataLookupService);
  private readonly display = inject(DataDisplayService);

  toDataSeed(item: unknown, source: SourceConfig): DataSeed | null {
    if (!isNotNull(item)) return null;
    // The round trip through JSON makes a deep copy, so nothing done to the seed reaches the
    // fetched item. It also turns dates into ISO texts and drops undefined members.
    const copy: unknown = JSON.parse(JSON.stringify(item));
    switch (source.type) {
      case DataSourceType.Bucket:
      case DataSourceType.Collection:
      case DataSourceType.External:
        return this.createSeed(copy, source.mappings);
      case DataSourceType.UserClaims:
      case DataSourceType.Company:
        return this.createSeed(copy, source.mappings, COERCED_FIELD_TYPES);
      case DataSourceType.Users:
        // Claims become a record and the full name is added first, so that mappings can address
        // both like other properties.
        return this.createSeed(withReadableUser(copy as UserInfo), source.mappings, COERCED_FIELD_TYPES);
      default:
        throw new Error(`Unsupported DataSourceType ${source.type}`);
    }
  }

  createSeed(
    item: unknown,
    mappings: readonly SourceConfigMapping[],
    coercedTypes?: readonly FieldType[],
  ): DataSeed {
    // A mapping without a value leaves its key out of the seed, while these two keep their empty
    // texts.
    const seed: DataSeed = { _id: '', _display: '' };
    for (const { to, from, type } of mappings) {
      const allowedTypes = to === DATA_SEED_DISPLAY ? DISPLAY_FIELD_TYPES : undefined;
      const value = this.parseValue(item, from, type, coercedTypes, allowedTypes);
      if (isNotNull(value)) seed[to] = value;
    }
    // Waits for the end of the loop, since the identifier may be mapped after the display text.
    // With `_id` 7 and a blank display the seed shows '7'.
    if (!isStringTrimmedNotEmpty(seed._display)) seed._display = String(seed._id);
    return seed;
  }

  parseValue(
    item: unknown,
    from: string,
    type?: FieldType,
    coercedTypes?: readonly FieldType[],
    allowedTypes?: readonly FieldType[],
  ): unknown {
    // Null for a refused type lets `createSeed` fall back to the identifier. A mapping without a
    // type passes.
    if (type && allowedTypes && !allowedTypes.includes(type)) return null;
    const value = this.lookup.lookupData(item, from, `DataSource: ${from}`, this.display.extendedFunctions);
    // Has to come before the coercion, so that a reference mapped as text stays a record.
    if (type === FieldType.Text && isReference(value)) return value;
    const dataType = type && coercedTypes?.includes(type) ? fieldTypeToDataType(type) : undefined;
    return dataType ? coerceDataToTarget(value, { type: dataType }) : value;
  }
}

/** Records that the display service shows as texts. */
const isReference = (value: unknown) =>
  isHierarchyUnitsPath(value) || isManager(value) || isCompanyInfo(value);

function withReadableUser(user: UserInfo) {
  return { ...user, claims: mapClaimsToClaimsRecord(user.claims), fullName: getUserFullName(user) };
}
