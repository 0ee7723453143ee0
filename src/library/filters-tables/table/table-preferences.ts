import { InjectionToken } from '@angular/core';
import type { SortDirections } from '@sdk';

export interface ColumnVisibility {
  name: string;
  visible: boolean;
}

/** What a user chose for one table. */
export interface TablePreferences {
  sort?: { name: string; direction?: SortDirections };
  columns?: ColumnVisibility[];
}

export interface TablePreferencesProvider {
  loadTablePreferences(tableId: string): TablePreferences | null;
  /** Forgets the table's preferences when there are none. */
  saveTablePreferences(tableId: string, preferences?: TablePreferences): void;
}

export const TablePreferencesProvider = new InjectionToken<TablePreferencesProvider>(
  'TablePreferencesProvider',
);

/** Changes only its own part: sort and columns have different writers. */
export function changeTablePreferences(
  provider: TablePreferencesProvider | null,
  tableId: string | undefined,
  change: TablePreferences,
): void {
  if (!provider || !tableId) return;
  provider.saveTablePreferences(tableId, { ...provider.loadTablePreferences(tableId), ...change });
}
