import { inject } from '@angular/core';
import { Client, Table, createForeignAnswerError, isWebPage } from '@sdk';
import { Authentication } from '@app/core/session/auth-service';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import type { DownloadConfig } from '@library/filters-tables/container/table-container-manager';
import type { TableDataSource } from '@library/filters-tables/table/table-data-source';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ToastService } from '@library/kit/toast/toast.service';

/** Nothing where the table or the user's roles forbid it. */
export function createExport(
  { hideExport, exportVisibleTo }: Table,
  name: string,
  createSource: () => Pick<TableDataSource, 'getDownloadUrl'>,
  /** The platform gives no more records at once. */
  limit?: number,
): DownloadConfig | undefined {
  const client = inject(Client);
  const { userInfo } = inject(Authentication);
  const toasts = inject(ToastService);
  const text = injectText();
  const isVisible = RoleFunctions.isPublishedFor(userInfo?.roles, exportVisibleTo);
  if (hideExport || !isVisible) return undefined;
  return {
    name: `${name}.csv`,
    async getUrl() {
      const url = await createSource().getDownloadUrl({ limit });
      if (!url) throw new Error('Failed to get download url');
      const { token } = await client.getDownloadToken(url);
      // From another origin a link would lose the file's name, and a refusal would take the application's place.
      const response = await fetch(`${url}&_dlt=${encodeURIComponent(token)}`);
      if (!response.ok) throw new Error(`The platform answers ${response.status}`);
      if (isWebPage(response)) throw createForeignAnswerError();
      const file = await response.blob();
      if (limit && countRows(await file.text()) >= limit) {
        const message = text(VeldraTK.ExportLimitMessage, { count: limit });
        toasts.warning(message, { duration: -1 });
      }
      return URL.createObjectURL(file);
    },
  };
}

/** Below the headings. A line break in quotes belongs to a value. */
const countRows = (csv: string) =>
  csv
    .trimEnd()
    .replace(/"[^"]*"/g, '')
    .split('\n').length - 1;
