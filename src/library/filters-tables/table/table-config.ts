import type { ColumnDisplayDescriptor } from '@library/display/custom-cell-display-value-resolver';

/** Which rows an action is offered for; without one, for any number. */
export enum TableActionMultiplicity {
  Single,
  Multiple,
}

export interface TableRowContext<Item = unknown> {
  $implicit: Item;
  index: number;
  first: boolean;
  last: boolean;
  /** Replaced or added since its page was loaded. */
  stale: boolean;
  selected: boolean;
  /** Shows its hidden columns too, as an item of a list or a card. */
  expanded: boolean;
}

export interface TableAction<Item = unknown> {
  label: string;
  icon?: string;
  multiplicity?: TableActionMultiplicity;
  /** Whether the action applies to a row. */
  predicate?(row: TableRowContext<Item>): boolean;
  /** Gets the row itself where its multiplicity is `Single`, otherwise a list of rows. */
  action?(rows: TableRowContext<Item> | TableRowContext<Item>[]): unknown;
}

export interface TableColumn<Item = unknown> {
  /** Its identity, and the path of its value where there is no function for it. */
  name: string;
  label: string;
  hidden?: boolean;
  sortable?: boolean;
  value?(item: Item, index: number): unknown;
  /** How its cells show the value, where a text isn't enough. */
  display?: ColumnDisplayDescriptor;
}

export interface TableConfig<Item = unknown> {
  /** Under which the user's sort and columns are stored. */
  id?: string;
  columns: TableColumn<Item>[];
  /** 10 when absent; a negative one asks for all records at once. */
  pageSize?: number;
  /** Asks for one record more than a page holds, which only tells that there are more. */
  exhaustAhead?: boolean;
  /** True or a negative number for any number of rows. */
  selectable?: boolean | number;
  actions?: TableAction<Item>[];
  /** Lets the user choose the columns. */
  columnToggles?: boolean;
  /** Lets the user look at the hidden columns of an item or a card. */
  cardExpands?: boolean;
  row?: {
    action?(item: Item): unknown;
    /** Commands for the router. */
    link?(item: Item): unknown[] | null | undefined;
    image?(item: Item): string | null | undefined;
    label?(item: Item): string | null | undefined;
  };
  trackByFn?(index: number, item: Item): unknown;
}

/** For a table that fills a screen. */
export const createTableConfig = <Item>(columns: TableColumn<Item>[], id?: string): TableConfig<Item> => ({
  columns,
  pageSize: 100,
  cardExpands: true,
  columnToggles: true,
  ...(id && { id }),
});
