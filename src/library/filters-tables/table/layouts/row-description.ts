/*
 * Lists the columns of a row, taking each text from the row's `memoize`. A column without a text
 * there is drawn by `kn-table-cell` instead; an empty text counts as a text and stays empty. If
 * the row is clickable, its first value becomes the link that opens it.
 */
import { Component, computed, inject, input } from '@angular/core';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { Cell } from '../cells/cell';
import { TableRef } from '../table-ref';
import { TableRow, nameOf } from '../table-row';
import { RowLink } from './row-link';

/** The columns of one row as terms with their values. */
@Component({
  selector: 'kn-row-description',
  imports: [Cell, DataDisplayList, RowLink],
  template: `
    <kn-data-display-list class="row-gap-sm">
      @for (column of columns(); track column.name) {
        @let text = row().memoize.columnsText[column.name];
        <dt>{{ column.label }}</dt>
        <dd>
          @if ($first && isClickable()) {
            <a [knRowLink]="row()" [attr.aria-label]="text === '' ? nameOf(row(), columns()) : null">
              <span class="kn-brief">{{ text }}</span>
              @if (text === undefined) {
                <kn-table-cell [row]="row()" [column]="column" />
              }
            </a>
          } @else {
            <span class="kn-brief">{{ text }}</span>
            @if (text === undefined) {
              <kn-table-cell [row]="row()" [column]="column" />
            }
          }
        </dd>
      }
    </kn-data-display-list>
  `,
  styles: `
    kn-data-display-list {
      --kn-list-columns: fit-content(45%) minmax(0, 1fr);
    }
  `,
})
export class RowDescription {
  readonly row = input.required<TableRow>();
  /**
   * Off by default, so that a caller with a link of its own, such as a card with a heading,
   * doesn't get a second one.
   */
  readonly isClickable = input(false);

  private readonly table = inject(TableRef);
  /**
   * Names the link when the first text is empty, as a reader of the screen would otherwise find
   * nothing in it.
   */
  protected readonly nameOf = nameOf;
  /**
   * Of five columns with two hidden, three show at first and all five once the row is expanded.
   * The order stays, so if the first column is a hidden one, the link moves to it on expanding.
   */
  protected readonly columns = computed(() =>
    this.table.columns().filter(({ hidden }) => !hidden || this.row().context.expanded),
  );
}
