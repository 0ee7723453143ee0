import { InjectionToken, TemplateRef } from '@angular/core';
import type { KnRequestError } from '@sdk';
import type { TableLayout } from './display-mode';
import type { SelectMaster } from './selection/select-master';
import type { SortMaster } from './sort/sort-master';
import type { TableColumn, TableConfig, TableRowContext } from './table-config';
import type { ColumnVisibility } from './table-preferences';
import type { TableRow } from './table-row';

export interface TableStatus<Item = unknown> {
  loading: boolean;
  error?: KnRequestError;
  /** In the order in which they were selected. */
  selected: readonly Item[];
  /** The user has narrowed the list. */
  filtered: boolean;
  sorted: boolean;
  empty: boolean;
  /** No more pages follow. */
  exhausted: boolean;
}

export interface CellContext<Item = unknown> extends TableRowContext<Item> {
  column: TableColumn<Item>;
}

/** The table as its parts, cells and layouts know it. All that is read follows what changes. */
export interface TableRef<Item = unknown> {
  readonly config: () => TableConfig<Item>;
  readonly columns: () => readonly TableColumn<Item>[];
  readonly layout: () => TableLayout;
  readonly rows: readonly TableRow<Item>[];
  readonly status: TableStatus<Item>;
  readonly select: Pick<SelectMaster<Item>, 'selected' | 'deselectAll'>;
  readonly sortMaster: SortMaster;
  /** Scrolling can't ask for the next page. */
  readonly showLoad: boolean;
  readonly cardsExpanded: boolean;
  readonly templateOf: (column: string) => TemplateRef<CellContext<Item>> | undefined;

  load(): void;
  retry(): void;
  onRowAction(record: Item): void;
  updateVisibleColumns(columns: readonly ColumnVisibility[]): void;
  resetPreferences(): void;
  toggleCardExpanded(row?: TableRowContext<Item>): void;
}

export const TableRef = new InjectionToken<TableRef>('TableRef');
