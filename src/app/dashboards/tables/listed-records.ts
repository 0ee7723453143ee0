/*
 * Chooses by the source type of a table which client delivers its records, and pairs it with the
 * test for opening one. Everything is injected while createListedRecords runs, so that call needs
 * an injection context; the returned mayRead closes over the services and can be called later
 * without one.
 */
import { inject } from '@angular/core';
import {
  Client,
  CompaniesClient,
  Company,
  FormData,
  PermissionAction,
  Table,
  TableSourceType,
  UserInfo,
  UsersClient,
} from '@sdk';
import { Records } from '@app/content/records/records';
import { Config } from '@app/core/config/app-config';
import { Permissions } from '@app/core/permissions/permissions';
import { getBucketDocumentPath, getCompanyPath } from '@app/core/permissions/resource-paths';
import { UserPermissions } from '@app/core/users/user-permissions';
import type { RecordList } from './record-source';

export type TableItem = FormData | UserInfo | Company;

/** Needs no request. */
export const noRecords: RecordList<never> = {
  query: () => Promise.resolve([]),
  count: () => Promise.resolve(0),
};

export interface ListedRecords {
  records: RecordList<TableItem>;
  /** Whether the user may open the record. */
  mayRead(item: TableItem): boolean;
}

/** What a published table lists. */
export function createListedRecords({ sourceType, source, identifier }: Table): ListedRecords {
  const client = inject(Client);
  const permissions = inject(Permissions);
  const users = inject(UserPermissions);
  const { projectId } = inject(Config).korvane;
  const mayRead = (path: string[], target: object) => permissions.may(PermissionAction.Read, path, target);
  switch (sourceType) {
    case TableSourceType.Users:
      return {
        records: new UsersClient(client),
        // Users are judged by a service of their own and not by a path. The cast holds because
        // this list delivers nothing but users.
        mayRead: (user) => users.may(PermissionAction.Read, user as UserInfo),
      };
    case TableSourceType.Company:
      return {
        records: new CompaniesClient(client),
        // Without an id there is no path to ask about, so the company counts as not readable.
        mayRead: (company) => !!company.id && mayRead(getCompanyPath(company.id), company),
      };
    case TableSourceType.Bucket: {
      // Only a bucket table needs a source. The error comes when the list is created, not at the
      // first query.
      if (!source) throw new Error(`Source not defined for table ${sourceType}|${identifier}`);
      return {
        records: inject(Records).of(source),
        // As with companies, a record without an id can't be opened.
        mayRead: (record) =>
          !!record.id && mayRead(getBucketDocumentPath(projectId, source, record.id), record),
      };
    }
  }
}
