import { inject } from '@angular/core';
import { Table, TableSourceType } from '@sdk';
import { Config } from '@app/core/config/app-config';

/** Whether the platform counts the records of the table; without an index it would take too long. */
export const isRecordCountEnabled = ({ showCount, sourceType }: Table): boolean =>
  !!showCount &&
  // The platform counts no companies.
  sourceType !== TableSourceType.Company &&
  inject(Config).korvane.tenantSettings?.features?.['indexing'] === true;
