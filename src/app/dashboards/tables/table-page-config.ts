/*
 * Loads a published table by its identifier and gathers what a page needs to show it. The table is
 * first tidied, then checked against the user's permissions, and only then are the descriptors of
 * its properties fetched; the filters come last, as they are built from those descriptors. A table
 * that the user may not list, or one without a descriptor, ends in a rejected promise, never in a
 * half-filled config. The interfaces and tokens beside the service carry its result, and the place
 * of a table inside another page, through dependency injection.
 */
import { InjectionToken, Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  AstNode,
  FieldType,
  PermissionAction,
  PublishedContent,
  RequestAnalyticsOrigin,
  Table,
  TableSourceType,
  isUUID,
  RequestOptions,
} from '@sdk';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { Permissions } from '@app/core/permissions/permissions';
import {
  getBucketDocumentsPath,
  getBucketPath,
  getCompaniesPath,
  getUsersPath,
} from '@app/core/permissions/resource-paths';
import { DataDescriptor, DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import { DataDescriptorService } from '@library/data/descriptors/data-descriptor-service';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import type { ContextProvider } from '@library/foundation/expressions/context-provider';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import type { FilterEntry } from '@library/filters-tables/filters/filter-entry';
import { FilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/filter-entry-data-descriptor-adapter';

/** A published table with what its columns, filters and details are. */
export interface TablePageConfig {
  /**
   * Already tidied: its columns are an array, though perhaps an empty one, and each column and
   * visible filter has an identifier.
   */
  table: Table;
  propertyDescriptors: ReadonlyMap<string, DataPropertyDescriptor>;
  isSearchable: boolean;
  filterEntries: FilterEntry[];
}

/**
 * Shares its name with the interface. That works because an interface exists only as a type and
 * the token is a value, so one import serves both for inject() and for annotations.
 */
export const TablePageConfig = new InjectionToken<TablePageConfig>('TablePageConfig');

/** Where a table stands inside of another page. */
export interface ModuleInfo {
  identifier: string;
  /** Another kind of table is left out. */
  sourceType?: TableSourceType;
  /** Narrows the table to what belongs to that page. */
  filter?: AstNode;
  /** What the expressions of filters read there: `$detail` is the record of that page. */
  context?: Pick<ContextProvider, 'get'>;
  canAdd?: boolean;
  /** Fills in what ties a new record to that page, by its fields; without an answer none can be added. */
  getFilterLink?(): Promise<Record<string, string> | undefined>;
}

export const ModuleInfo = new InjectionToken<ModuleInfo>('ModuleInfo');

const { List, Read } = PermissionAction;

/** The published tables that the user may see, ready to be shown. */
@Service()
export class PublishedTables {
  private readonly config = inject(Config).korvane;
  private readonly permissions = inject(Permissions);
  private readonly content = inject(PublishedContent);
  private readonly descriptors = inject(DataDescriptorService);
  private readonly errors = inject(ErrorService);
  private readonly filters = inject(FilterEntryDataDescriptorAdapter);
  private readonly translateService = inject(TranslateService);
  private readonly dataLoaderFactory = inject(DataLoaderFactory);

  async get(identifier: string, options?: RequestOptions): Promise<TablePageConfig> {
    const table = finish(await this.content.getTable(identifier, options));
    // Stands before the descriptors are asked for, so that a refused table costs no further
    // request.
    if (!this.mayList(table)) throw this.errors.createForbiddenError();
    const descriptor = await this.describe(table, options);
    if (!descriptor) throw new Error(`Failed create dependencies for table: ${identifier}`);
    report(table, descriptor);
    const { propertyDescriptorsMap: propertyDescriptors, isSearchable } = descriptor;
    // Changes the map in place, and has to come before the filters are created: a filter on units
    // would otherwise be given the property with its former type.
    if (table.sourceType === TableSourceType.Users) showUnitsAsHierarchy(propertyDescriptors);
    const filterEntries = this.createFilters(table, propertyDescriptors);
    return { table, propertyDescriptors, isSearchable, filterEntries };
  }

  /**
   * A bucket takes two rights, to read the bucket itself and to list its documents. Without a
   * source it is refused before any path is built from it.
   */
  private mayList({ sourceType, source }: Table): boolean {
    const { projectId } = this.config;
    switch (sourceType) {
      case TableSourceType.Users:
        return this.permissions.may(List, getUsersPath());
      case TableSourceType.Company:
        return this.permissions.may(List, getCompaniesPath());
      case TableSourceType.Bucket:
        return (
          !!source &&
          this.permissions.may(Read, getBucketPath(projectId, source)) &&
          this.permissions.may(List, getBucketDocumentsPath(projectId, source))
        );
    }
  }

  /** Only of what the table shows: a bucket may have hundreds of properties. */
  private async describe(table: Table, options?: RequestOptions): Promise<DataDescriptor | undefined> {
    const { sourceType, source, columns, visibleFilters = [], detail } = table;
    // The same property may be named twice. Columns "status" and "_parent.seqId" with a filter on
    // "status" give three identifiers, the first and last alike.
    const identifiers = [
      // Columns with a cell of their own are named by a number that no property has.
      ...columns.map(({ identifier }) => identifier).filter((identifier) => !isUUID(identifier)),
      ...visibleFilters.map(({ identifier }) => identifier),
      ...(detail?.fields ?? []).flatMap(({ type, identifier }) =>
        type === 'Field' && identifier ? [identifier] : [],
      ),
    ];
    switch (sourceType) {
      case TableSourceType.Users:
        return this.descriptors.getUserDataDescriptor(identifiers, options);
      case TableSourceType.Company:
        return this.descriptors.getCompanyDataDescriptor(identifiers);
      case TableSourceType.Bucket:
        // No bucket without a source gets this far from get(), as mayList() has refused it; the
        // check satisfies the optional type.
        return source ? this.descriptors.getBucketDataDescriptor(source, identifiers, options) : undefined;
      default:
        throw new Error('Could not result DataDescriptor type');
    }
  }

  /**
   * Makes one entry for each visible filter, in the same order, even where the map has no property
   * for it. All of them get the table's static filter. A filter "status" of the table "cranes"
   * reports its requests as "cranes.status".
   */
  private createFilters(
    { identifier, sourceType, visibleFilters = [], filter: staticFilter }: Table,
    descriptors: ReadonlyMap<string, DataPropertyDescriptor>,
  ): FilterEntry[] {
    const { translateService, dataLoaderFactory } = this;
    return visibleFilters.map((visibleFilterDescriptor) =>
      this.filters.transform({
        descriptorType: DataDescriptorType[sourceType],
        descriptorProperty: descriptors.get(visibleFilterDescriptor.identifier),
        visibleFilterDescriptor,
        staticFilter,
        translateService,
        dataLoaderFactory,
        requestAnalytics: {
          origin: RequestAnalyticsOrigin.Table,
          id: `${identifier}.${visibleFilterDescriptor.identifier}`,
        },
      }),
    );
  }
}

/** Leaves out what its author hasn't finished. A link to another record is shown by that record's number. */
const finish = (table: Table): Table => ({
  ...table,
  columns: (table.columns ?? [])
    .filter(hasIdentifier)
    .map((column) => (column.identifier === '_parent' ? { ...column, identifier: '_parent.seqId' } : column)),
  visibleFilters: table.visibleFilters?.filter(hasIdentifier),
});

/**
 * Defined below finish(), which uses it. That is fine as long as finish() is called only after the
 * module has been evaluated. An empty identifier counts as none.
 */
const hasIdentifier = ({ identifier }: { identifier?: string }) => !!identifier;

/**
 * Puts a changed copy into the map and leaves the descriptor object itself as it was, for whoever
 * else holds it. Without a "units" property nothing happens.
 */
function showUnitsAsHierarchy(descriptors: Map<string, DataPropertyDescriptor>): void {
  const units = descriptors.get('units');
  if (units) descriptors.set('units', { ...units, type: FieldType.Hierarchy, icon: 'hierarchy' });
}

/**
 * Two skipped properties give three warnings: one with the count, then one for each of them.
 */
function report({ sourceType, source }: Table, { skippedProperties }: DataDescriptor): void {
  if (!skippedProperties.length) return;
  const place = source ? `${sourceType}[${source}]` : sourceType;
  console.warn(`DataDescriptor for ${place} skipped ${skippedProperties.length} properties`);
  for (const { identifier, name } of skippedProperties) console.warn(`${identifier}: ${name}`);
}
