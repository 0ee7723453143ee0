import { inject } from '@angular/core';
import { Client, Table } from '@sdk';
import { Authentication } from '@app/core/session/auth-service';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import type { DownloadConfig } from '@library/filters-tables/container/table-container-manager';
import type { TableDataSource } from '@library/filters-tables/table/table-data-source';

/** Nothing where the table or the user's roles forbid it. */
export function createExport(
  { hideExport, exportVisibleTo }: Table,
  name: string,
  createSource: () => Pick<TableDataSource, 'getDownloadUrl'>,
): DownloadConfig | undefined {
  const client = inject(Client);
  const { userInfo } = inject(Authentication);
  const isVisible =
    !exportVisibleTo?.length || RoleFunctions.areRolesMatching(userInfo?.roles, exportVisibleTo);
  if (hideExport || !isVisible) return undefined;
  return {
    name: `${name}.csv`,
    async getUrl() {
      const url = await createSource().getDownloadUrl();
      if (!url) throw new Error('Failed to get download url');
      const { token } = await client.getDownloadToken(url);
      // From another origin a link would lose the file's name, and a refusal would take the application's place.
      const response = await fetch(`${url}&_dlt=${encodeURIComponent(token)}`);
      if (!response.ok) throw new Error(`The platform answers ${response.status}`);
      return URL.createObjectURL(await response.blob());
    },
  };
}
