import { InjectionToken } from '@angular/core';
import type { ModuleInfo } from './table-page-config';

/** A page that holds tables: it knows how each belongs to it, by its position. */
export interface TableModules {
  getModule(position: number): ModuleInfo | undefined;
}

export const TableModules = new InjectionToken<TableModules>('TableModules');
