import type { TableColumn } from '../table-config';
import type { TableRow } from '../table-row';

const looked = 50;
const [narrow, wide, other] = [12, 40, 12];
/** The room around a text, and the arrow beside a heading. */
const around = 4;
/** In rem: longer texts may take several lines. */
const [character, edge, most] = [0.56, 1.25, 18];

/** In rem: a word of usual length in a heading has room beside its arrow. */
const headingWidth = (heading: string) =>
  Math.min(8.5, Math.max(4.5, 2.6 + 0.65 * Math.max(...heading.split(/\s/).map(({ length }) => length))));

const longestLine = (text: string) => Math.max(...text.split('\n').map(({ length }) => length));

/**
 * Shares the width of a table by what its first rows hold, and leaves dates and names in one line: where there is no
 * room for all, the table scrolls. Had the browser to measure all rows, each page would cost more.
 */
export function columnWidths<Item>(
  columns: readonly TableColumn<Item>[],
  rows: readonly TableRow<Item>[],
): string {
  const first = rows.slice(0, looked);
  return columns
    .map(({ name, label }) => {
      const lengths = first.map(({ memoize }) => longestLine(memoize.columnsText[name] ?? ' '.repeat(other)));
      const longest = Math.max(0, ...lengths);
      const least = Math.max(headingWidth(label), Math.min(most, longest * character + edge));
      const share = Math.max(label.length, longest) + around;
      return `minmax(${least}rem, ${Math.min(wide, Math.max(narrow, share))}fr)`;
    })
    .join(' ');
}
