/*
 * Turns the inputs into inline CSS grid styles on the host. The direction decides where the row
 * count comes from: by columns it is worked out from the number of children, by rows it is taken
 * as given. Counts and gap names pass through two helpers, whose null leaves the style unset.
 */
import { Directive, computed, input } from '@angular/core';
import { LayoutDirection } from '@sdk';
import { Size } from '@library/foundation/size';

const gaps: Partial<Record<string, string>> = {
  [Size.XS]: '.25rem',
  [Size.SM]: '.5rem',
  [Size.MD]: '1rem',
  [Size.LG]: '1.5rem',
};

/** Lays the host's children out in equal columns, filled row by row or column by column. */
@Directive({
  selector: '[knGrid]',
  host: {
    '[style.display]': '"grid"',
    '[style.grid-template-columns]': 'equal(columnCount())',
    '[style.grid-template-rows]': 'equal(rowCount())',
    '[style.grid-auto-flow]': 'isColumn() ? "column" : "row"',
    '[style.column-gap]': 'gap(columnGap())',
    '[style.row-gap]': 'gap(rowGap())',
  },
})
export class Grid {
  readonly direction = input<LayoutDirection | `${LayoutDirection}` | null>();
  readonly columns = input<number | string | null>();
  readonly rows = input<number | string | null>();
  /** How many children there are, when they fill the columns first. */
  readonly cellTotal = input<number | string | null>();
  readonly columnGap = input<`${Size}` | null>();
  readonly rowGap = input<`${Size}` | null>();

  protected readonly isColumn = computed(() => this.direction() === LayoutDirection.Column);
  protected readonly columnCount = computed(() => Number(this.columns() ?? 1));
  /**
   * A column flow wraps only where the set rows end, so their number must be known: 7 cells in 3
   * columns make ceil(7 / 3) = 3 rows. An absent or zero total counts as 1.
   */
  protected readonly rowCount = computed(() =>
    this.isColumn()
      ? Math.ceil((Number(this.cellTotal()) || 1) / this.columnCount())
      : Number(this.rows() ?? 0),
  );

  /**
   * Zero, as for absent rows, gives null, and the browser then adds rows as needed.
   */
  protected readonly equal = (count: number) => (count ? `repeat(${count}, 1fr)` : null);
  protected readonly gap = (name?: string | null) => (name && gaps[name]) ?? null;
}
