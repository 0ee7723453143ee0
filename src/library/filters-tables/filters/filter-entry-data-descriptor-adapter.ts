import { InjectionToken } from '@angular/core';
import type { VisibleFilterDescriptor } from '@sdk';
import type { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import type { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import type { FilterEntry } from './filter-entry';
import type { FilterEntryAdapterConfig } from './filter-entry-adapter';

export interface FilterEntryDataDescriptorAdapterConfig extends Pick<
  FilterEntryAdapterConfig,
  'staticFilter' | 'translateService' | 'dataLoaderFactory' | 'requestAnalytics' | 'searchMinLength'
> {
  descriptorType: DataDescriptorType;
  /** Nothing where the user may not know of it, or where it is gone. */
  descriptorProperty?: DataPropertyDescriptor;
  /** How a definition lists the filter, where it says more than its property. */
  visibleFilterDescriptor?: VisibleFilterDescriptor;
}

/** Makes the filter that suits a property of records; it is unavailable where no filter may be. */
export interface FilterEntryDataDescriptorAdapter {
  transform(config: FilterEntryDataDescriptorAdapterConfig): FilterEntry;
}

export const FilterEntryDataDescriptorAdapter = new InjectionToken<FilterEntryDataDescriptorAdapter>(
  'FilterEntryDataDescriptorAdapter',
);
