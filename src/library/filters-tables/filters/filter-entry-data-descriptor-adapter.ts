import { InjectionToken } from '@angular/core';
import type { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import type { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import type { FilterEntry } from './filter-entry';
import type { FilterEntryAdapterConfig } from './filter-entry-adapter';

export interface FilterEntryDataDescriptorAdapterConfig extends Pick<
  FilterEntryAdapterConfig,
  | 'visibleFilterDescriptor'
  | 'staticFilter'
  | 'translateService'
  | 'dataLoaderFactory'
  | 'requestAnalytics'
  | 'searchMinLength'
> {
  descriptorType: DataDescriptorType;
  descriptorProperty: DataPropertyDescriptor;
}

/** Makes the filter that suits a property of records; gives nothing where no filter may be. */
export interface FilterEntryDataDescriptorAdapter {
  transform(config: FilterEntryDataDescriptorAdapterConfig): FilterEntry | undefined;
}

export const FilterEntryDataDescriptorAdapter = new InjectionToken<FilterEntryDataDescriptorAdapter>(
  'FilterEntryDataDescriptorAdapter',
);
