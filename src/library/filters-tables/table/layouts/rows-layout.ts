/*
 * Lays the rows out as a grid under headings. The track widths come from `columnWidths`, with a
 * track in front for selection and one at the end for the menu, each only if the configuration
 * asks for it. The cells in the template have to follow the same conditions, or they slip into the
 * wrong tracks.
 */
import { Component, computed } from '@angular/core';
import { SortDirections } from '@sdk';
import { DataDisplayComponentRegistry } from '@library/display/components/data-display-component-registry';
import { injectTableDisplayRegistry } from '@library/display/components/kn-data-display-table-component-registry';
import { WideContent } from '@library/kit/wide-content/wide-content';
import { Cell } from '../cells/cell';
import { ColumnToggles } from '../columns/column-toggles';
import { RowMenu } from '../parts/row-menu';
import { SelectCell } from '../selection/select-cell';
import { SortElement } from '../sort/sort-element';
import { columnWidths } from './column-widths';
import { Layout } from './layout';
import { OpenRow } from './open-row';
import { RowLink } from './row-link';

const ariaSorts = { [SortDirections.Ascending]: 'ascending', [SortDirections.Descending]: 'descending' };

/**
 * Cells below take their display components from the registry provided here, except inside a
 * `RowLink`, which provides its own closer to them.
 */
@Component({
  selector: 'kn-rows-layout',
  imports: [Cell, ColumnToggles, OpenRow, RowLink, RowMenu, SelectCell, SortElement, WideContent],
  templateUrl: './rows-layout.html',
  styleUrl: './rows-layout.css',
  providers: [{ provide: DataDisplayComponentRegistry, useFactory: injectTableDisplayRegistry }],
})
export class RowsLayout extends Layout {
  /**
   * Either the menus of the rows or the button for choosing columns is reason enough for the last
   * track.
   */
  protected readonly hasMenu = computed(() => {
    const { actions, columnToggles } = this.table.config();
    return !!(actions || columnToggles);
  });
  /**
   * Two visible columns in a selectable table with actions give four tracks: `var(--kn-touch)`,
   * two `minmax(…)` and `3.25rem`. A part that isn't needed leaves only a space, which CSS
   * ignores.
   */
  protected readonly widths = computed(() => {
    const columns = columnWidths(this.visible(), this.table.rows);
    return `${this.table.config().selectable ? 'var(--kn-touch)' : ''} ${columns} ${this.hasMenu() ? '3.25rem' : ''}`;
  });

  /**
   * A column that isn't sorted has no direction, and that empty value is passed on without a
   * lookup.
   */
  protected ariaSortOf(column: string): string | null {
    const direction = this.table.sortMaster.directionOf(column);
    return direction && ariaSorts[direction];
  }
}
