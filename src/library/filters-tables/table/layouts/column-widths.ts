import { isDictionary, isStringNotEmpty } from '@sdk';
import { isReadByPeople } from '@library/display/custom-cell-display-value-resolver';
import { listOf } from '@library/foundation/records/list-of';
import type { TableColumn } from '../table-config';
import type { TableRow } from '../table-row';

const looked = 50;
const [narrow, wide, other] = [12, 40, 12];
/** The room around a text, and the arrow beside a heading. */
const around = 4;
/** In rem: longer texts may take several lines. The last column has an edge at both ends. */
const [character, edge, most, end] = [0.56, 1.25, 18, 1];

/** In rem: a word of usual length in a heading has room beside its arrow. */
const headingWidth = (heading: string) =>
  Math.min(8.5, Math.max(4.5, 2.6 + 0.65 * Math.max(...heading.split(/\s/).map(({ length }) => length))));

/** In small letters. Capitals and digits are wider: a number such as "SAM-0001" would break at its hyphen. */
const lengthOf = (line: string) => line.length * (/\p{Ll}/u.test(line) ? 1 : 1.3);

const longestLine = (text: string) => Math.max(...text.split('\n').map(lengthOf));

/** A status stands in a frame, as wide as two letters. */
const framed = (text: string) => `${text}  `;

/** Cells that draw themselves say as a rule what the record holds: a status, or where a link leads. */
function textOf<Item>(
  { name, display, value }: TableColumn<Item>,
  { context, memoize: { columnsText, columnsValue } }: TableRow<Item>,
): string {
  if (columnsText[name] !== undefined) return columnsText[name];
  const shown = display
    ? isReadByPeople(display, display.defaultTemplate) && value?.(context.$implicit, context.index)
    : columnsValue[name];
  const texts = listOf<unknown>(shown).map((part) => (isDictionary(part) ? part['label'] : part));
  return texts.filter(isStringNotEmpty).map(framed).join('\n') || 'x'.repeat(other);
}

/**
 * Shares the width of a table by what its first rows hold, and leaves dates and names in one line: where there is no
 * room for all, the table scrolls. Paper doesn't, so that its columns share the room that there is. Had the browser to
 * measure all rows, each page would cost more.
 */
export function columnWidths<Item>(
  columns: readonly TableColumn<Item>[],
  rows: readonly TableRow<Item>[],
): string {
  const first = rows.slice(0, looked);
  const widths = columns.map((column, index) => {
    const { label } = column;
    const lengths = first.map((row) => longestLine(textOf(column, row)));
    const longest = Math.max(0, ...lengths);
    const least = Math.max(headingWidth(label), Math.min(most, longest * character + edge));
    const share = Math.min(wide, Math.max(narrow, Math.max(label.length, longest) + around));
    return { least: index === columns.length - 1 ? least + end : least, share };
  });
  const all = widths.reduce((sum, { least }) => sum + least, 0);
  return widths
    .map(({ least, share }) => `minmax(min(${least}rem, var(--room) * ${least / all}), ${share}fr)`)
    .join(' ');
}
