import { createChart } from './chart/create-chart';
import { describeChart } from './chart/describe-chart';
import { isConfig, readConfig, readData } from './read-answer';
import { toCsv } from './report-tile/to-csv';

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
  expect(describeChart('Week', data)).toBe('Week. Tue: 2; 3: 1, 0');
  expect(toCsv(data)).toBe('\uFEFF,Tue,3\n,2,');
});

it('names months by their name', () => {
  const labels = ['2026-04-01', 'Later', null];
  expect(readData({ labels }, 'monthly').labels).toEqual(['Apr 2026', 'Later', null]);
  expect(readData({ labels }, 'daily').labels).toEqual(labels);
});
