/*
 * Prepares the page of a single record: it finds the table, loads the record by the type of its
 * source, and returns the component with its inputs and providers. The loaded record is also
 * passed to the list, if there is one, so that its row can be brought up to date. The context
 * built from the record serves both the title and the tables below it. The function must be called
 * in an injection context.
 */
import { Injector, inject, runInInjectionContext } from '@angular/core';
import {
  Client,
  CompaniesClient,
  ErrorType,
  KnRequestError,
  PermissionAction,
  RequestOptions,
  TableSourceType,
  UserInfo,
  UsersClient,
} from '@sdk';
import type { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { Records } from '@app/content/records/records';
import { ErrorService } from '@app/core/errors/error-service';
import { Permissions } from '@app/core/permissions/permissions';
import { getCompanyPath, getUserPath } from '@app/core/permissions/resource-paths';
import { formDataSegment } from '@app/core/route-segments';
import { UserPermissions } from '@app/core/users/user-permissions';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import type { TableItem } from '../tables/listed-records';
import { TableModules } from '../tables/table-modules';
import { PublishedTables, TablePageConfig } from '../tables/table-page-config';
import { DetailContextProvider } from './detail-context';
import { DetailModules } from './detail-modules';
import { ItemLink, TableDetailPage } from './table-detail-page';

/** The page of one record of a table. */
export async function openTableDetail({ identifier, id, signal }: ContentOptions): Promise<ContentScreen> {
  // Kept for later: after the first await the injection context is gone, and `inject` works again
  // only inside `runInInjectionContext`.
  const injector = inject(Injector);
  const enclosing = inject(TablePageConfig, { optional: true });
  const list = inject(TableContainerManager, { optional: true });
  // The configuration of an enclosing table is used as it is, without a request. Otherwise the
  // table is fetched by its identifier.
  const page = enclosing ?? (await inject(PublishedTables).get(identifier!, { signal }));
  const { detail } = page.table;
  if (!detail) {
    console.error(`Table "${identifier}" missing page detail`);
    throw new KnRequestError('', ErrorType.NotFound);
  }
  const { item, link } = await runInInjectionContext(injector, () =>
    loadRecord(page, String(id), { signal }),
  );
  // Happens before the screen is returned, and is skipped without a list or when the list has no
  // such subject.
  list?.seenItem?.next(item);
  return runInInjectionContext(injector, () => {
    const context = new DetailContextProvider(inject(ContextProvider), item);
    const title = titleOf(detail.title, context);
    return {
      component: TableDetailPage,
      inputs: { title, page, detail, item, itemLink: link },
      providers: [
        { provide: TableModules, useFactory: () => new DetailModules(detail.modules ?? [], context, title) },
      ],
    };
  });
}

/**
 * Calls `inject`, so it has to run inside the injection context. A missing title is displayed as
 * an empty template.
 */
function titleOf(template = '', context: DetailContextProvider): string {
  const source = 'TableDetailPage.title';
  return inject(DataDisplayService).displayTemplate(template, context.get(), context.item, source);
}

async function loadRecord(
  { table: { sourceType, source } }: TablePageConfig,
  id: string,
  options?: RequestOptions,
): Promise<{ item: TableItem; link?: ItemLink }> {
  // These are injected before the first await, for the same reason as above, whichever type the
  // table has.
  const client = inject(Client);
  const permissions = inject(Permissions);
  const errors = inject(ErrorService);
  const users = inject(UserPermissions);
  // The relative link leads to the same id one level up. Without the right to update there is no
  // link at all.
  const editLink = (mayUpdate: boolean) =>
    mayUpdate ? { name: SharedTermsTK.ActionEdit, urlSegments: ['../', id] } : undefined;
  switch (sourceType) {
    case TableSourceType.Users: {
      // Reading a user is checked by path before anything is requested, so a refusal costs no
      // call.
      if (!permissions.may(PermissionAction.Read, getUserPath(id))) throw errors.createForbiddenError();
      const item: UserInfo = await new UsersClient(client).get(id, options);
      // Whether the user may be changed depends on the loaded user, so this check has to follow
      // the request.
      return { item, link: editLink(users.may(PermissionAction.Update, item)) };
    }
    case TableSourceType.Company: {
      const item = await new CompaniesClient(client).get(id, options);
      // Here the path and the loaded company both go into the check.
      return { item, link: editLink(permissions.may(PermissionAction.Update, getCompanyPath(id), item)) };
    }
    case TableSourceType.Bucket: {
      // `inject` is evaluated before the await on this line, so the context still exists. A record
      // of a bucket gets a link to its form data for viewing, in place of one for editing.
      const item = await inject(Records).of(source!).get(id, options);
      return {
        item,
        link: { name: SharedTermsTK.ActionView, urlSegments: ['/', formDataSegment, source, id] },
      };
    }
  }
}
