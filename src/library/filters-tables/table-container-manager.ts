import { InjectionToken } from '@angular/core';
import { Subject } from 'rxjs';

/** What a table page tells its table. */
export interface TableContainerManager {
  /** A record has changed: its row is the one with the same value under `trackBy`. */
  updateItem: Subject<{ item: object; trackBy: string }>;
}

export const TableContainerManager = new InjectionToken<TableContainerManager>('TableContainerManager');
