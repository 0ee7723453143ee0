/*
 * Builds the filter configuration of an advanced search from the settings of its data source. It
 * first fetches a description of the source's properties, limited to those that the visible
 * filters name, then pairs each visible filter with its property and turns the pair into a filter
 * entry. The entries end up in one FilterConfig, in the order in which the source lists them.
 * Without a description there is no configuration, and the caller has to do without filters.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DataSourceType } from '@sdk';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import type { DataDescriptor } from '@library/data/descriptors/data-descriptor';
import { DataDescriptorService } from '@library/data/descriptors/data-descriptor-service';
import { FilterConfig } from '../filters/filter-config';
import { FilterEntryDataDescriptorAdapter } from '../filters/filter-entry-data-descriptor-adapter';
import { FilterSerializer } from '../filters/filter-serializer';
import type { DataSourceAdvancedSearchConfig } from './advanced-search-config';

/** Turns the filters that a data source lists into ones that can be set. */
@Service()
export class DataSourceAdvancedSearchFilterAdapter {
  private readonly descriptors = inject(DataDescriptorService);
  private readonly entryAdapter = inject(FilterEntryDataDescriptorAdapter);
  private readonly hierarchyUnitLoader = inject(HierarchyUnitLoader);
  /**
   * Null where no serializer is provided, and handed on to FilterConfig as such.
   */
  private readonly serializer = inject(FilterSerializer, { optional: true });
  private readonly translateService = inject(TranslateService);

  /** Gives nothing for a source whose records nobody describes. */
  async createManager(config: DataSourceAdvancedSearchConfig): Promise<FilterConfig | undefined> {
    const { sourceConfig, dataLoaderFactory, requestAnalytics, minSearchLength } = config;
    const { type: descriptorType, visibleFilters = [] } = sourceConfig;
    const descriptor = await this.describe(config);
    if (!descriptor) return undefined;
    // The map gives undefined for a filter whose property was not described; the entry is still
    // made, so transform has to cope with that.
    const entries = visibleFilters.map((visibleFilterDescriptor) =>
      this.entryAdapter.transform({
        descriptorType,
        descriptorProperty: descriptor.propertyDescriptorsMap.get(visibleFilterDescriptor.identifier),
        visibleFilterDescriptor,
        translateService: this.translateService,
        dataLoaderFactory,
        requestAnalytics,
        searchMinLength: minSearchLength,
      }),
    );
    return new FilterConfig(entries, this.hierarchyUnitLoader, this.serializer);
  }

  private describe({ sourceConfig }: DataSourceAdvancedSearchConfig): Promise<DataDescriptor | undefined> {
    // Stays undefined, not an empty list, when the source names no visible filters.
    const identifiers = sourceConfig.visibleFilters?.map(({ identifier }) => identifier);
    // Buckets and collections are looked up by their id; the company and the users need none. A
    // type without a case gives undefined, which createManager answers with undefined as well.
    switch (sourceConfig.type) {
      case DataSourceType.Bucket:
        return this.descriptors.getBucketDataDescriptor(sourceConfig.id, identifiers);
      case DataSourceType.Collection:
        return this.descriptors.getCollectionDataDescriptor(sourceConfig.id, identifiers);
      case DataSourceType.Company:
        return this.descriptors.getCompanyDataDescriptor(identifiers);
      case DataSourceType.Users:
        return this.descriptors.getUserDataDescriptor(identifiers);
    }
  }
}
