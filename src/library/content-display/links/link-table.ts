import { FieldType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';

export interface TableCell {
  type: FieldType;
  value: unknown;
}

/** By the identifiers of the columns. */
export type TableRow = Record<string, TableCell>;

export interface LinkTable {
  columns: RuntimeField[];
  rows: TableRow[];
}

/** Linked items row by row, with the fields that the list names, or else with all of them. */
export function toLinkTable(
  { columns, fields }: Pick<RuntimeField, 'columns' | 'fields'>,
  items: readonly Record<string, unknown>[],
): LinkTable {
  const chosen = columns?.map(({ identifier }) => fields.find((field) => field.identifier === identifier));
  const shown = (chosen?.length ? chosen : fields).filter((field) => !!field?.identifier) as RuntimeField[];
  return { columns: shown, rows: shown.length ? items.map((item) => toCells(item, shown)) : [] };
}

const toCells = (item: Record<string, unknown>, columns: RuntimeField[]): TableRow =>
  Object.fromEntries(
    columns.map(({ identifier = '', type }) => [identifier, { type, value: item[identifier] ?? '' }]),
  );
