import { Directive, computed, input, output, signal } from '@angular/core';

export interface TableSelectionChange<Item> {
  added: readonly Item[];
  removed: readonly Item[];
}

/** Keeps which records are selected, whether or not something of them is drawn. */
@Directive({ selector: '[selectMaster]' })
export class SelectMaster<Item = unknown> {
  /** What can be selected, in the order of the page. */
  readonly records = input.required<readonly Item[]>({ alias: 'selectMaster' });
  /** True or a negative number for any number of records; without it none can be selected. */
  readonly selectable = input<boolean | number>();

  readonly selectionChange = output<TableSelectionChange<Item>>();
  readonly selectionLimitReached = output<void>();

  private readonly chosen = signal<ReadonlySet<Item>>(new Set());
  private readonly maximum = computed(() => {
    const selectable = this.selectable() ?? false;
    return typeof selectable === 'number' && selectable >= 0 ? selectable : selectable ? Infinity : 0;
  });

  /** In the order in which they were selected. */
  readonly selected = computed(() => [...this.chosen()]);
  readonly canSelect = computed(() => this.chosen().size < this.maximum());
  readonly allSelected = computed(() => {
    const possible = Math.min(this.records().length, this.maximum());
    return possible > 0 && this.chosen().size >= possible;
  });

  isSelected(record: Item): boolean {
    return this.chosen().has(record);
  }

  select(records: readonly Item[]): void {
    const others = records.filter((record) => !this.isSelected(record));
    const added = others.slice(0, this.maximum() - this.chosen().size);
    this.change({ added, removed: [] });
    if (!this.canSelect()) this.selectionLimitReached.emit();
  }

  selectAll(): void {
    this.select(this.records());
  }

  deselect(records: readonly Item[]): void {
    this.change({ added: [], removed: records.filter((record) => this.isSelected(record)) });
  }

  deselectAll(): void {
    this.deselect(this.selected());
  }

  toggle(record: Item): void {
    if (this.isSelected(record)) this.deselect([record]);
    else this.select([record]);
  }

  /** A newer version of a record takes its place. */
  updateSelectItem(old: Item, record: Item): void {
    if (!this.isSelected(old)) return;
    this.chosen.update((chosen) => new Set([...chosen].map((one) => (one === old ? record : one))));
  }

  private change(change: TableSelectionChange<Item>): void {
    const { added, removed } = change;
    if (!added.length && !removed.length) return;
    const gone = new Set(removed);
    this.chosen.update((chosen) => new Set([...chosen, ...added].filter((record) => !gone.has(record))));
    this.selectionChange.emit(change);
  }
}
