/*
 * Pins the exact CSV text, byte order mark included, for cells that need quotes and cells that
 * look like formulas.
 */
import { toCsv } from './to-csv';

it('quotes only what a spreadsheet would take apart', () => {
  const datasets = [
    { data: ['Pier, east', { value: 'The "long" one' }, 7] },
    { data: ['Dock', 'Line\nbreak', { value: '' }] },
  ];
  expect(toCsv({ labels: ['Site', { value: 'Name' }, 'Крен'], datasets })).toBe(
    '\uFEFFSite,Name,Крен\n"Pier, east","The ""long"" one",7\nDock,"Line\nbreak",',
  );
});

it('gives a spreadsheet no formula to run', () => {
  // A leading sign counts only with a letter behind it, so `-5.5` and `+39 055 12` stay unchanged.
  const labels = ['=HYPERLINK(A1)', '=1+1', '@sum', '\t=cmd', '-5.5', '+39 055 12', '- 3 %', 'a=b'];
  expect(toCsv({ labels, datasets: [] })).toBe(
    "\uFEFF'=HYPERLINK(A1),'=1+1,'@sum,'\t=cmd,-5.5,+39 055 12,- 3 %,a=b",
  );
});
