/*
 * Puts together the providers for one table and picks its manager by the type of the table's
 * source. Without a module the token ModuleInfo still gets null, which keeps an injector further
 * up from supplying the module of a surrounding page.
 */
import { Provider } from '@angular/core';
import { TableSourceType } from '@sdk';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { ModuleInfo, TablePageConfig } from '../tables/table-page-config';
import { BucketTableManager } from './bucket-table-manager';
import { CompanyTableManager } from './company-table-manager';
import { UsersTableManager } from './users-table-manager';

/**
 * A further source type needs its manager here, or the container would have no class to create.
 */
const managers = {
  [TableSourceType.Bucket]: BucketTableManager,
  [TableSourceType.Company]: CompanyTableManager,
  [TableSourceType.Users]: UsersTableManager,
};

/** What a place has to provide for the table that stands there. */
export const tableProviders = (page: TablePageConfig, module?: ModuleInfo): Provider[] => [
  { provide: TablePageConfig, useValue: page },
  { provide: ModuleInfo, useValue: module ?? null },
  { provide: TableContainerManager, useClass: managers[page.table.sourceType] },
];
