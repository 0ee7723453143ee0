import { Directive, input, linkedSignal, output } from '@angular/core';
import { SortDirections } from '@sdk';
import { Sort } from '@library/foundation/sort';

/** Keeps by what the records below it are sorted. */
@Directive({ selector: '[knSort]' })
export class SortMaster {
  readonly given = input<Sort | null | undefined>(undefined, { alias: 'knSort' });
  readonly sortChange = output<Sort | null>();

  readonly sort = linkedSignal(() => this.given() ?? null);

  directionOf(id: string): SortDirections | null {
    const sort = this.sort();
    return sort?.name === id ? (sort.direction ?? SortDirections.Descending) : null;
  }

  /** Upwards at first, then downwards, then not any more. */
  sortBy(id: string): void {
    const direction = this.directionOf(id);
    if (direction === SortDirections.Descending) this.change(null);
    else this.change(new Sort(id, direction ? SortDirections.Descending : SortDirections.Ascending));
  }

  change(sort: Sort | null): void {
    if (Sort.same(sort, this.sort())) return;
    this.sort.set(sort);
    this.sortChange.emit(sort);
  }
}
