/*
 * Compares the computed widths with real elements measured in the browser, so it needs a real
 * layout engine. The first two tests read the least width of the first column out of the CSS text;
 * the last one lets a grid resolve the whole text.
 */
import { columnWidths } from './column-widths';

it('leaves a date and a number in one line, and lets a long text take several', () => {
  const leastFor = (on: string) => {
    const rows = [{ memoize: { columnsText: { on } } }] as never;
    // The text begins like "minmax(min(8.07rem, …"; without that prefix `parseFloat` reads the
    // number and stops at the unit.
    return parseFloat(columnWidths([{ name: 'on', label: 'On' }], rows).replace('minmax(min(', ''));
  };
  const link = document.body.appendChild(document.createElement('b'));
  link.textContent = 'SAM-0001';
  // Eight characters count 1.3 each: 10.4 * 0.56 + 1.25, and 1 more for the last column, make
  // about 8.07rem. Dividing by 16 turns pixels into rem.
  expect(leastFor('SAM-0001')).toBeGreaterThan(link.offsetWidth / 16 + 1);
  link.remove();
  expect(leastFor('Wed 30 Sep, 2026')).toBeGreaterThan(8);
  // 280 characters would need far more, but the cap of 18 and the edge of the last column give 19.
  expect(leastFor('A long story. '.repeat(20))).toBeLessThan(20);
});

it.each(['Submitted', 'Waiting for approval'])('leaves room for "%s" in its frame, in one line', (state) => {
  const column = { name: 'state', label: 'State', value: () => state, display: { name: 'state' } };
  const rows = [{ context: {}, memoize: { columnsText: {} } }] as never;
  // The column is passed twice so that the first one isn't the last and gets no extra edge.
  // "Submitted" with its frame counts 11 characters: 11 * 0.56 + 1.25 = 7.41rem.
  const least = parseFloat(columnWidths([column, column], rows).replace('minmax(min(', ''));
  const status = document.body.appendChild(document.createElement('span'));
  status.className = 'kn-lozenge';
  status.textContent = state;
  expect(least).toBeGreaterThan(status.offsetWidth / 16 + 1);
  status.remove();
});

it.each([
  ['on a screen, which scrolls to the last column', '1000rem', 1500],
  ['on paper, which shows all of them', '(100% - 6.25rem)', 600],
])('shares the room %s', (_, room, expected) => {
  // Without rows the heading decides: each column needs 8.5rem and the last 9.5rem, 103rem in all.
  // That is 1648 px on a screen; on paper the least widths shrink to 500 px together and the `fr`
  // shares fill the row up to 600 px.
  const columns = Array.from({ length: 12 }, (__, index) => ({ name: `${index}`, label: 'Consequence' }));
  const row = document.createElement('div');
  row.style.cssText = `display: grid; width: 600px; --room: ${room}; grid-template-columns: ${columnWidths(columns, [])}`;
  document.body.append(row);
  onTestFinished(() => row.remove());
  const widths = getComputedStyle(row).gridTemplateColumns.split(' ').map(parseFloat);
  expect(widths).toHaveLength(12);
  const all = widths.reduce((sum, width) => sum + width);
  if (expected > 600) expect(all).toBeGreaterThan(expected);
  else expect(all).toBeCloseTo(expected, 0);
});
