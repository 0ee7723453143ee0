import type { TableColumn } from '../table-config';
import type { TableRow } from '../table-row';

const looked = 50;
const [narrow, wide, other] = [12, 40, 16];
/** The room around a text, and the arrow beside a heading. */
const around = 4;

/** In rem: a word of usual length in a heading has room beside its arrow. */
const leastWidth = (heading: string) =>
  Math.min(8.5, Math.max(4.5, 2.6 + 0.65 * Math.max(...heading.split(/\s/).map(({ length }) => length))));

/** Shares the width of a table by what its first rows hold. Had the browser to measure all rows, each page would cost more. */
export function columnWidths<Item>(
  columns: readonly TableColumn<Item>[],
  rows: readonly TableRow<Item>[],
): string {
  const first = rows.slice(0, looked);
  return columns
    .map(({ name, label }) => {
      const lengths = first.map(({ memoize }) => memoize.columnsText[name]?.length ?? other);
      const longest = Math.max(label.length, ...lengths) + around;
      return `minmax(${leastWidth(label)}rem, ${Math.min(wide, Math.max(narrow, longest))}fr)`;
    })
    .join(' ');
}
