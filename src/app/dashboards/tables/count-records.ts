import { inject } from '@angular/core';
import type { Table } from '@sdk';
import { Config } from '@app/core/config/app-config';

/** Whether the platform counts the records of the table; without an index it would take too long. */
export const isRecordCountEnabled = ({ showCount }: Table): boolean =>
  !!showCount && inject(Config).korvane.tenantSettings?.features?.['indexing'] === true;
