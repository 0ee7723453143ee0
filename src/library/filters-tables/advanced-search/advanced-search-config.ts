import type { AstNode, DataSeed } from '@sdk';
import type {
  CompanySourceConfig,
  RecordsSourceConfig,
  SourceConfig,
  UsersSourceConfig,
} from '@library/data/sources/source-config';
import type { FilterConfig } from '../filters/filter-config';
import type { FilterValues } from '../filters/filter-entry';
import type { FilterEntryAdapterConfig } from '../filters/filter-entry-adapter';

type FilteredSourceConfig = UsersSourceConfig | CompanySourceConfig | RecordsSourceConfig;

/** A search for one record of a source. It outlives the dialogs, which keep the chosen filters here. */
export interface DataSourceAdvancedSearchConfig extends Pick<
  FilterEntryAdapterConfig,
  'dataLoaderFactory' | 'requestAnalytics'
> {
  sourceConfig: FilteredSourceConfig;
  minSearchLength?: number;
  /** Nothing when it fails, or when a later search has taken the place of this one. */
  search(text: string, filter?: AstNode): Promise<DataSeed[] | undefined>;
  /** There once the filters are known. */
  filterManager?: FilterConfig;
  filterValues: FilterValues;
}

export const offersFilters = (source?: SourceConfig): source is FilteredSourceConfig =>
  !!source && 'visibleFilters' in source && !!source.visibleFilters?.length;
