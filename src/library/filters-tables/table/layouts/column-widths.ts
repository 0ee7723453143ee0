import type { TableColumn } from '../table-config';
import type { TableRow } from '../table-row';

const looked = 50;
const [narrow, wide, other] = [8, 40, 12];

/** Shares the width of a table by what its first rows hold. Had the browser to measure all rows, each page would cost more. */
export function columnWidths<Item>(
  columns: readonly TableColumn<Item>[],
  rows: readonly TableRow<Item>[],
): string {
  const first = rows.slice(0, looked);
  return columns
    .map(({ name, label }) => {
      const lengths = first.map(({ memoize }) => memoize.columnsText[name]?.length ?? other);
      return `minmax(4.5rem, ${Math.min(wide, Math.max(narrow, label.length, ...lengths))}fr)`;
    })
    .join(' ');
}
