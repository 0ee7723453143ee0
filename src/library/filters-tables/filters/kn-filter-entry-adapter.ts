/*
 * Builds the entry of a filter from its config. Options and loader are settled first, then checked
 * against what the filter type needs, and only then put together with the names and operator to
 * query. What the visible filter descriptor says goes before the label of the config and before
 * what is derived here. A step that throws is logged and gives an unavailable filter, so one bad
 * config doesn't break the others on a screen.
 */
import { DataSourceType, Q } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { FilterType } from '@library/foundation/filters/filter-type';
import { DATA_SEED_ID } from '@library/foundation/records/data-seed-keys';
import type { DataLoader } from '@library/data/loaders/data-loader';
import type { SourceConfig } from '@library/data/sources/source-config';
import { defaultCompanySourceConfig, defaultUsersSourceConfig } from '@library/data/sources/to-source-config';
import { FilterEntry, FilterOption, unavailableFilter } from './filter-entry';
import type { FilterEntryAdapter, FilterEntryAdapterConfig } from './filter-entry-adapter';
import { filterTypes } from './filter-types';
import { restrictStaticFilterOptions } from './restrict-static-filter-options';

export class KnFilterEntryAdapter implements FilterEntryAdapter {
  transform(config: FilterEntryAdapterConfig): FilterEntry {
    try {
      return toEntry(config);
    } catch (error) {
      const reason = error instanceof Error ? error.message : String(error);
      console.error(`KnFilterEntryAdapter [${config.identifier}] - ${reason}`);
      return unavailableFilter(config.identifier, config.visibleFilterDescriptor?.label ?? config.label);
    }
  }
}

function toEntry(config: FilterEntryAdapterConfig): FilterEntry {
  const { type, identifier, visibleFilterDescriptor: descriptor, holdsInstants, searchMinLength } = config;
  const options = offeredOptions(config);
  // A loader given in the config is taken as it is: default source, sort and roles apply only to a
  // loader made here.
  const loader = config.loader ?? createLoader(config);
  // Checks the settled options and loader, not those of the config, because yes and no or a
  // default source may have filled a gap.
  validate(type, options, loader);
  return {
    type,
    identifier,
    label: descriptor?.label ?? config.label,
    options,
    loader,
    queryIdentifier: descriptor?.queryIdentifier ?? queryIdentifierOf(type, identifier, loader),
    queryOperator: descriptor?.queryOperator,
    inputType: descriptor?.inputType,
    holdsInstants,
    format: descriptor?.format,
    hierarchyConfig: descriptor?.hierarchyConfig,
    searchMinLength,
  };
}

/** Those that a record on the screen can have. */
function offeredOptions(config: FilterEntryAdapterConfig): FilterOption[] | undefined {
  const { type, identifier, staticFilter } = config;
  const options = type === FilterType.Bool ? yesAndNo(config) : config.options;
  // Without options there is nothing to restrict, and undefined is kept so that validate can
  // refuse the filter.
  if (!options || !staticFilter) return options;
  const identifiers = options.map((option) => option.identifier);
  const allowed = restrictStaticFilterOptions(identifier, identifiers, staticFilter);
  // Filters the original options, so their names and order stay. With options a and b and a static
  // filter that x equals a, only a is left.
  return options.filter((option) => allowed.includes(option.identifier));
}

function yesAndNo({ options, translateService }: FilterEntryAdapterConfig): FilterOption[] {
  // The sort works on the new array made by map, so the options of the config keep their order. It
  // makes the comparison below independent of order: both true, false and false, true join to
  // "false,true", and such a pair keeps its own names.
  const identifiers = options?.map(({ identifier }) => identifier).sort();
  if (options && identifiers?.join() === 'false,true') return options;
  const translate = (key: string, text: string) =>
    translateService ? (translateService.instant(key) as string) : text;
  return [
    { identifier: 'true', name: translate(CommonTK.YesLabel, 'Yes') },
    { identifier: 'false', name: translate(CommonTK.NoLabel, 'No') },
  ];
}

function createLoader(config: FilterEntryAdapterConfig): DataLoader | undefined {
  const { dataLoaderFactory, requestAnalytics, visibleFilterDescriptor } = config;
  const source = sourceOf(config);
  const sort = visibleFilterDescriptor?.sort;
  // Copies the source, since it belongs to the config and may be used elsewhere. A sort for any
  // other type of source is ignored.
  const sorted = source && sort && isSortable(source) ? { ...source, sort } : source;
  return dataLoaderFactory?.create(sorted, { requestAnalytics });
}

/**
 * Companies and users have a default source; for the other types a missing source stays missing.
 */
function sourceOf({ type, source, visibleFilterDescriptor }: FilterEntryAdapterConfig) {
  if (type === FilterType.Company) return source ?? defaultCompanySourceConfig();
  if (type !== FilterType.User) return source;
  const users = source ?? defaultUsersSourceConfig();
  const roles = visibleFilterDescriptor?.roles;
  // Not every kind of source has a filter field, hence the test with "in". A filter already there
  // goes before the roles, and an empty list of roles adds none.
  const isFiltered = 'filter' in users && !!users.filter;
  return roles?.length && !isFiltered ? { ...users, filter: Q.contains('roles', roles) } : users;
}

const isSortable = ({ type }: SourceConfig) =>
  [DataSourceType.Bucket, DataSourceType.Users, DataSourceType.Company, DataSourceType.Collection].includes(
    type,
  );

/** Where records hold what the filter compares, when that isn't the property itself. */
function queryIdentifierOf(type: FilterType, identifier: string, loader?: DataLoader): string | undefined {
  // Undefined leaves the node adapter with the identifier itself, so a User filter on _createdBy
  // compares _createdBy.
  switch (type) {
    case FilterType.Company:
    case FilterType.HierarchyUnit:
      return `${identifier}.id`;
    case FilterType.ZonedDatetime:
    case FilterType.ZonedDatetimeRange:
      return `${identifier}.value`;
    // Records are compared by the id of the seed: x becomes x._id, while x._id is left alone.
    // Without a loader the identifier is used unchanged.
    case FilterType.DataSeedArray:
      return loader && !identifier.endsWith(`.${DATA_SEED_ID}`) ? `${identifier}.${DATA_SEED_ID}` : undefined;
    default:
      return undefined;
  }
}

function validate(type: FilterType, options?: FilterOption[], loader?: DataLoader): void {
  const { holds } = filterTypes[type];
  // A Choice needs options whatever the table says it holds. An empty list passes, as only missing
  // options are refused.
  const isChoice = type === FilterType.Choice || holds === 'options';
  if (isChoice && !options) throw new Error(`no Options provided for filter ${type}`);
  const isSearched = holds === 'record' || holds === 'records';
  // The message is caught in transform, which puts the identifier of the filter before it in the
  // log.
  if (isSearched && !loader) throw new Error(`no FilterLoader provided for filter ${type}`);
}
