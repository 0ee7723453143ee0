import { Sort } from '@library/foundation/sort';
import type { TableColumn } from '../table/table-config';
import type { TablePreferencesProvider } from '../table/table-preferences';

/** By what a list is sorted until somebody sorts it: as the user chose last, or as its screen says. */
export class TableSortStorage {
  constructor(
    private readonly provider: TablePreferencesProvider | null,
    private readonly tableId: string | undefined,
    readonly defaultSort: Sort | null,
    private readonly columns: readonly TableColumn<never>[],
  ) {}

  get sort(): Sort | null {
    const { saved } = this;
    return this.isPossible(saved) ? saved : this.defaultSort;
  }

  /** What was stored or shared once may name a column that is gone. */
  isPossible(sort?: Sort | null): sort is Sort {
    return (
      !!sort &&
      (sort.name === this.defaultSort?.name ||
        this.columns.some(({ name, sortable }) => name === sort.name && sortable))
    );
  }

  private get saved(): Sort | null {
    const preferences = this.tableId && this.provider?.loadTablePreferences(this.tableId);
    const { name, direction } = (preferences && preferences.sort) || {};
    return name ? new Sort(name, direction) : null;
  }
}
