import { Injector, inject, runInInjectionContext } from '@angular/core';
import { TableSourceType } from '@sdk';
import type { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { BucketTableManager } from '../table-managers/bucket-table-manager';
import { CompanyTableManager } from '../table-managers/company-table-manager';
import { PublishedTables, TablePageConfig } from '../tables/table-page-config';
import { createFindBelow } from './find-below';
import { TablePage } from './table-page';

const managers = {
  [TableSourceType.Bucket]: BucketTableManager,
  [TableSourceType.Company]: CompanyTableManager,
  [TableSourceType.Users]: CompanyTableManager,
};

/** A published table with all that opens from its rows. */
export async function openTable({ identifier }: ContentOptions): Promise<ContentScreen> {
  const injector = inject(Injector);
  const page = await inject(PublishedTables).get(identifier!);
  const { table } = page;
  return {
    component: TablePage,
    inputs: { title: table.title },
    providers: [
      { provide: TablePageConfig, useValue: page },
      { provide: TableContainerManager, useClass: managers[table.sourceType] },
    ],
    findBelow: runInInjectionContext(injector, () => createFindBelow(page)),
  };
}
