import { columnWidths } from './column-widths';

it('leaves a date in one line, and lets a long text take several', () => {
  const leastFor = (on: string) => {
    const rows = [{ memoize: { columnsText: { on } } }] as never;
    return parseFloat(columnWidths([{ name: 'on', label: 'On' }], rows).replace('minmax(', ''));
  };
  expect(leastFor('Wed 30 Sep, 2026')).toBeGreaterThan(8);
  expect(leastFor('A long story. '.repeat(20))).toBeLessThan(20);
});
