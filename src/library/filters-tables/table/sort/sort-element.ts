/*
 * Draws a column's heading as a button that keeps no state of its own. A click passes the id to
 * the SortMaster, whose sort then determines the direction, and from it the icon and the active
 * class.
 */
import { Component, computed, inject, input } from '@angular/core';
import { SortDirections } from '@sdk';
import { Icon } from '@library/kit/icon/icon';
import { SortMaster } from './sort-master';

export const sortIcons = { [SortDirections.Ascending]: 'sortDown', [SortDirections.Descending]: 'sortUp' };

/** The heading of a column, which sorts by it. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- a heading stays a button, also for the keyboard
  selector: 'button[knSortElement]',
  imports: [Icon],
  template: `
    <ng-content />
    <kn-icon class="small" [name]="icon()" />
  `,
  styleUrl: './sort-element.css',
  host: {
    type: 'button',
    class: 'sort-element',
    '[class.sort-element-active]': 'direction()',
    '(click)': 'master.sortBy(id())',
  },
})
export class SortElement {
  /**
   * Compared with the name of the current sort, so it has to be the name by which the column is
   * sorted.
   */
  readonly id = input.required<string>({ alias: 'knSortElement' });

  protected readonly master = inject(SortMaster);
  readonly direction = computed(() => this.master.directionOf(this.id()));
  protected readonly icon = computed(() => {
    const direction = this.direction();
    // Null means that the list isn't sorted by this column. A sort by it without a direction
    // counts as descending and shows 'sortUp'.
    return direction ? sortIcons[direction] : 'sort';
  });
}
