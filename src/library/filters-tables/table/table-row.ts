import type { TableColumn, TableRowContext } from './table-config';

/** A record with all that its row shows, worked out once. */
export interface TableRow<Item = unknown> {
  context: TableRowContext<Item>;
  memoize: TableRowMemo;
}

export interface TableRowMemo {
  link?: unknown[] | null;
  /** Where a new tab of the browser finds the link. */
  href?: string;
  image?: string | null;
  label?: string | null;
  /** The values of all columns that don't draw their cells themselves, hidden ones too. */
  columnsValue: Record<string, unknown>;
  /** The same as text, where text is all that is to be shown. */
  columnsText: Record<string, string | undefined>;
}

/** By its label, or else by the first of its columns that says something. */
export const nameOf = (
  { memoize: { label, columnsText } }: TableRow,
  columns: readonly Pick<TableColumn, 'name'>[],
): string => label ?? columns.map(({ name }) => columnsText[name]).find(Boolean) ?? '';
