import { InjectionToken } from '@angular/core';
import type { TranslateService } from '@ngx-translate/core';
import type { AstNode, VisibleFilterDescriptor } from '@sdk';
import type { FilterType } from '@library/foundation/filters/filter-type';
import type { DataLoader, DataLoaderOptions } from '@library/data/loaders/data-loader';
import type { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import type { SourceConfig } from '@library/data/sources/source-config';
import type { FilterEntry, FilterOption } from './filter-entry';

export interface FilterEntryAdapterConfig {
  type: FilterType;
  identifier: string;
  label: string;
  options?: FilterOption[];
  loader?: DataLoader;
  /** Where a loader finds what can be chosen, when none is given. */
  source?: SourceConfig;
  visibleFilterDescriptor?: VisibleFilterDescriptor;
  /** The fixed filter of the screen: options that it rules out are not offered. */
  staticFilter?: AstNode;
  holdsInstants?: boolean;
  translateService?: TranslateService;
  dataLoaderFactory?: Pick<DataLoaderFactory, 'create'>;
  requestAnalytics?: DataLoaderOptions['requestAnalytics'];
  searchMinLength?: number;
}

/** Makes a filter ready for use; one that could not work is unavailable. */
export interface FilterEntryAdapter {
  transform(config: FilterEntryAdapterConfig): FilterEntry;
}

export const FilterEntryAdapter = new InjectionToken<FilterEntryAdapter>('FilterEntryAdapter');
