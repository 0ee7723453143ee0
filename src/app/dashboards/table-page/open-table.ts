import { inject } from '@angular/core';
import { ErrorType, KnRequestError } from '@sdk';
import type { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { tableProviders } from '../table-managers/table-providers';
import { AddableForms } from '../tables/addable-forms';
import { TableModules, findModule } from '../tables/table-modules';
import { PublishedTables } from '../tables/table-page-config';
import { TablePage } from './table-page';

/** A published table with all that opens from its rows; by itself, or as a part of another page. */
export async function openTable({ identifier, id, signal }: ContentOptions): Promise<ContentScreen> {
  const [tables, addable] = [inject(PublishedTables), inject(AddableForms)];
  const modules = inject(TableModules, { optional: true });
  const module = modules ? findModule(modules, identifier!, id) : undefined;
  // The whole table would be listed, as if it belonged to the page.
  if (modules && !module) throw new KnRequestError('', ErrorType.NotFound);
  const page = await tables.get(identifier!, { signal });
  const { title, sourceType, source: bucket } = page.table;
  return {
    component: TablePage,
    inputs: { title: modules?.title || title },
    providers: tableProviders(page, module),
    records: {
      sourceType,
      bucket,
      isForm: (name) => addable.includes(bucket!, name),
      chooseForm: () => addable.chooseFor(bucket!),
    },
  };
}
