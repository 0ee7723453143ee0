import { Sort } from '@library/foundation/sort';
import { TablePreferencesProvider, changeTablePreferences } from '../table/table-preferences';

/** By what a list is sorted: as the user chose last, or as its screen says. */
export class TableSortStorage {
  private current: Sort | null;

  constructor(
    private readonly provider: TablePreferencesProvider | null,
    private readonly tableId: string | undefined,
    readonly defaultSort: Sort | null,
  ) {
    this.current = this.saved ?? defaultSort;
  }

  get sort(): Sort | null {
    return this.current;
  }
  set sort(sort: Sort | null) {
    this.save(sort);
    if (!Sort.same(sort, this.current)) this.current = sort;
  }

  get saved(): Sort | null {
    const preferences = this.tableId && this.provider?.loadTablePreferences(this.tableId);
    const { name, direction } = (preferences && preferences.sort) || {};
    return name ? new Sort(name, direction) : null;
  }

  private save(sort: Sort | null): void {
    const chosen = sort ? { name: sort.name, direction: sort.direction } : undefined;
    changeTablePreferences(this.provider, this.tableId, { sort: chosen });
  }
}
