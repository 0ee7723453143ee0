/*
 * Holds the rows in one signal and replaces the array at each change, so that `all` and `records`
 * follow. Each row's `index` must equal its position, because `renew` finds the row by it; `add`
 * and `remove` keep it so. Rows are built when added or renewed; other changes copy only the
 * context and keep the memo.
 */
import { computed, signal } from '@angular/core';
import type { TableRowContext } from './table-config';
import type { TableRow } from './table-row';

type Context<Item> = TableRowContext<Item>;

/** The rows of a table, each of which knows its place among them. */
export class ShownRows<Item extends object> {
  private readonly rows = signal<readonly TableRow<Item>[]>([]);

  readonly all = this.rows.asReadonly();
  readonly records = computed(() => this.all().map(({ context }) => context.$implicit));

  constructor(private readonly build: (context: Context<Item>) => TableRow<Item>) {}

  clear(): void {
    this.rows.set([]);
  }

  add(records: readonly Item[], state: Partial<Context<Item>> = {}): void {
    if (!records.length) return;
    const before = this.all();
    const added = records.map(($implicit, position) => {
      const index = before.length + position;
      const last = position === records.length - 1;
      // The given state comes after the defaults and so overrides them.
      const rest = { stale: false, selected: false, expanded: false, ...state };
      return this.build({ $implicit, index, first: index === 0, last, ...rest });
    });
    // The row that was last so far loses its mark. With 4 rows and 2 new ones, row 3 is no longer
    // last, the new ones get 4 and 5, and 5 is last.
    const former = before.at(-1);
    const others = former ? [...before.slice(0, -1), withContext(former, { last: false })] : [];
    this.rows.set([...others, ...added]);
  }

  remove(index: number): void {
    const rows = this.all().toSpliced(index, 1);
    this.rows.set(
      rows.map((row, index) => withContext(row, { index, first: !index, last: index === rows.length - 1 })),
    );
  }

  /** With another record, or what has become of it. */
  renew({ context }: TableRow<Item>, $implicit: Item): void {
    // Built anew because the memo belongs to the old record; place, selection and expansion are
    // taken over.
    const row = this.build({ ...context, $implicit, stale: true });
    this.rows.update((rows) => rows.with(context.index, row));
  }

  change(test: (context: Context<Item>) => boolean, change: Partial<Context<Item>>): void {
    this.rows.update((rows) => rows.map((row) => (test(row.context) ? withContext(row, change) : row)));
  }
}

const withContext = <Item>(row: TableRow<Item>, change: Partial<Context<Item>>): TableRow<Item> => ({
  ...row,
  context: { ...row.context, ...change },
});
