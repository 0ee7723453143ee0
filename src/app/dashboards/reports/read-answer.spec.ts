/*
 * Feeds incomplete answers through reading, drawing, describing and saving, and checks that gaps
 * end as empty text and not as errors.
 */
import { createChart } from './chart/create-chart';
import { describeChart } from './chart/describe-chart';
import { isConfig, readConfig, readData } from './read-answer';
import { toCsv } from './report-tile/to-csv';

// Missing, null and wrongly typed fields all have to end as empty lists.
it.each([{}, { labels: null, datasets: null }, { labels: 4, datasets: 'none' }, { datasets: [null, 'x'] }])(
  'finds no series in %j',
  (answer) => {
    expect(readData(answer)).toEqual({ labels: [], datasets: [] });
  },
);

it('draws, tells and saves what has gaps', () => {
  const answer = { chartType: 'line', datalabels: null, xAxis: null, customFilters: [null] };
  const data = readData({
    labels: [null, 'Tue', 3],
    datasets: [{ label: null, data: [null, 2, { x: 1, y: 0 }] }],
  });
  expect(isConfig(answer)).toBe(true);
  expect(createChart(readConfig(answer), data).data.labels).toEqual(['', 'Tue', '3']);
  // The first point has neither name nor value and vanishes; the others keep their own names.
  expect(describeChart('Week', data)).toBe('Week. Tue: 2; 3: 1, 0');
  // Gaps keep their commas so that columns stay aligned, and a point with x and y leaves its cell
  // empty.
  expect(toCsv(data)).toBe('\uFEFF,Tue,3\n,2,');
});

it.each([
  ['monthly', ['2026-04-01', 'Later', null], ['Apr 2026', 'Later', null]],
  ['weekly', ['2026-04-06', 'Later', null], ['6 Apr', 'Later', null]],
  [undefined, ['2026-12-31', '2027-01-01'], ['31 Dec 2026', '1 Jan 2027']],
])('names times as people do: %s %j', (interval, labels, expected) => {
  expect(readData({ labels }, interval).labels).toEqual(expected);
});
