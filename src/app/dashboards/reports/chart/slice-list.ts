/*
 * Works out name, colour, value and share of each slice, and paints them as a list below a copy of
 * the chart. The page shows the same entries as elements, while an exported picture needs them
 * drawn. The picture is measured in the page's pixels but sized in those of the canvas, which may
 * be denser.
 */
import { numberText } from '@library/foundation/number-text';
import type { ChartData } from 'chart.js';

/** Of all that is written into a chart. */
export const fontSize = 14;

/** What the list below a pie says of a slice. */
export interface Slice {
  name: string;
  colour: string;
  value: string;
  share: string;
}

export function listSlices({ labels = [], datasets: [dataset] }: ChartData): Slice[] {
  if (!dataset) return [];
  // Gaps and whatever is no number count as 0, so that they don't spoil the total.
  const values = dataset.data.map((value) => Number(value) || 0);
  const total = values.reduce((sum, value) => sum + value, 0);
  const colours = [dataset.backgroundColor].flat();
  // If all values are 0, the division gives NaN and the share becomes 0. Colours start again when
  // there are fewer of them than slices.
  return values.map((value, index) => ({
    name: String(labels[index] ?? ''),
    colour: String(colours[index % colours.length]),
    value: numberText(value, { isParted: true }),
    share: shareText((100 * value) / total || 0),
  }));
}

/** Nothing and all are said of nothing and all alone. */
function shareText(percent: number): string {
  const rounded = Math.round(percent * 10) / 10;
  if (percent > 0 && rounded === 0) return `< ${numberText(0.1)}%`;
  if (percent < 100 && rounded === 100) return `> ${numberText(99.9)}%`;
  return `${numberText(rounded)}%`;
}

/** In pixels. */
const [lineHeight, edge, mark] = [24, 8, 14];

/** The chart with its list. */
export function drawWithSlices(
  chart: HTMLCanvasElement,
  width: number,
  slices: readonly Slice[],
): HTMLCanvasElement {
  const picture = document.createElement('canvas');
  const ctx = picture.getContext('2d')!;
  const { fontFamily } = getComputedStyle(document.body);
  const font = `${fontSize}px ${fontFamily}`;
  // Has to be set before measuring, or the lines would be broken for another font.
  ctx.font = font;
  const room = width - 2 * edge - lineHeight;
  const entries = slices.map(({ name, colour, value, share }) => ({
    colour,
    lines: wrap(ctx, `${name}: ${value} (${share})`, room),
  }));
  // A canvas 1,600 wide for a chart of 800 gives 2; two lines of text then add (2 × 24 + 8) × 2 =
  // 112 to its height.
  const scale = chart.width / width;
  const count = entries.reduce((sum, { lines }) => sum + lines.length, 0);
  Object.assign(picture, { width: chart.width, height: chart.height + (count * lineHeight + edge) * scale });
  ctx.fillStyle = '#fff';
  ctx.fillRect(0, 0, picture.width, picture.height);
  // Comes before the scaling, since the chart already has the pixels of the canvas.
  ctx.drawImage(chart, 0, 0);
  ctx.scale(scale, scale);
  // A new size has made all else forgotten.
  Object.assign(ctx, { font, textBaseline: 'middle' });
  // The middle of the first line, as text and marks are both centred on it.
  let y = chart.height / scale + lineHeight / 2;
  for (const { colour, lines } of entries) {
    ctx.fillStyle = colour;
    ctx.fillRect(edge, y - mark / 2, mark, mark);
    ctx.fillStyle = '#333';
    for (const line of lines) {
      ctx.fillText(line, edge + lineHeight, y);
      y += lineHeight;
    }
  }
  return picture;
}

/** As many words in each line as there is room for. */
function wrap(ctx: CanvasRenderingContext2D, text: string, room: number): string[] {
  const lines: string[] = [];
  for (const word of text.split(' ')) {
    const longer = [lines.at(-1), word].filter(Boolean).join(' ');
    if (lines.length && ctx.measureText(longer).width <= room) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}
