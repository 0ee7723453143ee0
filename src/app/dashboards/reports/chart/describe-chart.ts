/*
 * Puts a chart into one line of text: the title, then for each series its name and its points,
 * with empty parts dropped along with their separators.
 */
import { isDictionary } from '@sdk';
import type { ReportData } from '../report-models';
import { textOf } from './create-chart';

/** More of them nobody listens to. */
const mostPoints = 60;

/** What a chart shows, for those who can't see it. */
export function describeChart(title = '', { labels, datasets }: ReportData): string {
  const series = datasets.map(({ label, labels: own, data, tooltips }) => {
    const points = data.slice(0, mostPoints).map((point, index) => {
      const tooltip = tooltips?.[index];
      if (tooltip) return [tooltip].flat().join(' ');
      const name = own?.[index] ?? textOf(labels[index]);
      // A point at 1 and 0 reads "1, 0". Zeros survive the filter because they are text by now.
      const value = isDictionary(point) && 'x' in point ? `${point.x}, ${point.y}` : textOf(point);
      return [name, value].filter(Boolean).join(': ');
    });
    return [label, points.filter(Boolean).join('; ')].filter(Boolean).join(' – ');
  });
  return [title, ...series].filter(Boolean).join('. ');
}
