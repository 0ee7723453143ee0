import { signal } from '@angular/core';
import type { FilterValues } from '../filters/filter-entry';
import type { TableInputs } from '../table/table-inputs';
import type { TableSortStorage } from './table-sort-storage';

/** What somebody looks for in a list: as the list shows it, and as the filters are being changed. */
export class TableSearch {
  private readonly inputs = signal<TableInputs>({});
  /** What the list shows, or will in a moment. */
  readonly applied = this.inputs.asReadonly();
  /** The panels edit this record itself. */
  readonly draft = signal<FilterValues>({});

  constructor(
    private readonly sorting: TableSortStorage,
    /** The same text for the same list. */
    private readonly toText: (inputs: TableInputs) => string,
    asked: TableInputs = {},
  ) {
    this.apply({ sort: sorting.sort });
    this.follow(asked);
  }

  get text(): string {
    return this.toText(this.applied());
  }

  change(change: TableInputs): void {
    this.apply({ ...this.applied(), ...change });
  }

  /** What an address asks for; without an order that of the list stays. Says whether it is another list. */
  follow(asked: TableInputs): boolean {
    const sort = this.sorting.isPossible(asked.sort) ? asked.sort : this.applied().sort;
    const inputs = { ...asked, sort };
    const isOther = this.toText(inputs) !== this.text;
    if (isOther) this.apply(inputs);
    return isOther;
  }

  /** For the same filters, whose names have come; not for those that somebody is changing. */
  name(filters: FilterValues): void {
    const isSame = (others?: FilterValues) => this.toText({ filters }) === this.toText({ filters: others });
    if (isSame(this.applied().filters))
      this.inputs.update((inputs) => ({ ...inputs, filters: { ...filters } }));
    if (isSame(this.draft())) this.draft.set({ ...filters });
  }

  private apply({ q, sort, filters }: TableInputs): void {
    this.inputs.set({ q, sort, filters: { ...filters } });
    this.draft.set({ ...filters });
  }
}
