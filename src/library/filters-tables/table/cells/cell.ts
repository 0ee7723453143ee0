/*
 * Draws one cell by the first of three ways that applies: a template that the table has for the
 * column, the column's own display definition, or the plain values one after another. The row
 * brings its context and its computed values, and the column picks among them by name.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { isNotNull } from '@sdk';
import type { DataDisplayValue } from '@library/data/display/data-display-value';
import { DataDisplay } from '@library/display/components/data-display';
import { listOf } from '@library/foundation/records/list-of';
import type { TableColumn } from '../table-config';
import { CellContext, TableRef } from '../table-ref';
import type { TableRow } from '../table-row';
import { CustomCell } from './custom-cell';

/** What a cell shows where it is more than text: thousands of plain texts do without a component. */
@Component({
  selector: 'kn-table-cell',
  imports: [CustomCell, DataDisplay, NgTemplateOutlet],
  template: `
    @if (table.templateOf(column().name); as template) {
      <ng-container *ngTemplateOutlet="template; context: context()" />
    } @else if (column().display; as display) {
      <kn-custom-cell
        [item]="row().context.$implicit"
        [column]="column()"
        [index]="row().context.index"
        [descriptor]="display"
      />
    } @else {
      @for (value of values(); track $index) {
        <kn-data-display [data]="value" />
      }
    }
  `,
})
export class Cell {
  readonly row = input.required<TableRow>();
  readonly column = input.required<TableColumn>();

  protected readonly table = inject(TableRef);
  /**
   * Adds the column to what the row gives its templates, so one template can tell which cell it
   * draws.
   */
  protected readonly context = computed((): CellContext => ({
    ...this.row().context,
    column: this.column(),
  }));
  /**
   * One value and a list are treated alike, and nulls are dropped so that they draw nothing.
   */
  protected readonly values = computed(
    () => listOf(this.row().memoize.columnsValue[this.column().name]).filter(isNotNull) as DataDisplayValue[],
  );
}
