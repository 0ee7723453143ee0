import { Directive, input, linkedSignal, output } from '@angular/core';
import { SortDirections } from '@sdk';
import { Sort } from '@library/foundation/sort';

/** Keeps by what the records below it are sorted. */
@Directive({ selector: '[knSort]' })
export class SortMaster {
  readonly given = input<Sort | null | undefined>(undefined, { alias: 'knSort' });
  /** By what the records are sorted when nobody sorts them. */
  readonly usualSort = input<Sort | null>();
  readonly sortChange = output<Sort | null>();

  readonly sort = linkedSignal(() => this.given() ?? null);

  directionOf(id: string): SortDirections | null {
    const sort = this.sort();
    return sort?.name === id ? (sort.direction ?? SortDirections.Descending) : null;
  }

  /** Upwards at first, then downwards, then as usual; where that would change nothing, upwards again. */
  sortBy(id: string): void {
    const upwards = new Sort(id, SortDirections.Ascending);
    const next = {
      [SortDirections.Ascending]: new Sort(id, SortDirections.Descending),
      [SortDirections.Descending]: this.usualSort() ?? null,
    };
    const direction = this.directionOf(id);
    const sort = direction ? next[direction] : upwards;
    this.change(Sort.same(sort, this.sort()) ? upwards : sort);
  }

  reset(): void {
    this.change(this.usualSort() ?? null);
  }

  change(sort: Sort | null): void {
    if (Sort.same(sort, this.sort())) return;
    this.sort.set(sort);
    this.sortChange.emit(sort);
  }
}
