import { Injector, inject, runInInjectionContext } from '@angular/core';
import type { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { tableProviders } from '../table-managers/table-providers';
import { TableModules } from '../tables/table-modules';
import { PublishedTables } from '../tables/table-page-config';
import { createFindBelow } from './find-below';
import { TablePage } from './table-page';

/** A published table with all that opens from its rows; by itself, or as a part of another page. */
export async function openTable({ identifier, id }: ContentOptions): Promise<ContentScreen> {
  const injector = inject(Injector);
  const module = inject(TableModules, { optional: true })?.getModule(Number(id));
  const page = await inject(PublishedTables).get(identifier!);
  return {
    component: TablePage,
    inputs: { title: page.table.title },
    providers: tableProviders(page, module),
    findBelow: runInInjectionContext(injector, () => createFindBelow(page)),
  };
}
