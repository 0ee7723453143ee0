/*
 * Draws the tooltips of the first dataset as labels beside a pie, after the chart itself is
 * finished. For each visible slice a line leads from the rim to an elbow and on to the text, on
 * whichever side of the centre the slice lies. The heights already used on each side are
 * remembered during one drawing, so that later labels can give way to earlier ones.
 */
import type { ArcElement, Chart, Plugin } from 'chart.js';
import type { ReportDataset } from '../report-models';

/** In pixels: how far the lines lead out, and how high a label is. */
const [outwards, sidewards, height] = [10, 15, 14];

/** Writes around a pie what its slices are, each at the end of a line. */
export const pieLabels: Plugin = {
  id: 'pie-custom-labels',
  afterDraw: (chart) => drawLabels(chart),
};

function drawLabels(chart: Chart): void {
  const { ctx, chartArea, data } = chart;
  const [dataset] = data.datasets;
  if (!dataset) return;
  const { tooltips } = dataset as unknown as ReportDataset;
  const centreX = (chartArea.left + chartArea.right) / 2;
  const centreY = (chartArea.top + chartArea.bottom) / 2;
  const taken: Record<'left' | 'right', number[]> = { left: [], right: [] };
  ctx.save();
  ctx.font = '12px sans-serif';
  ctx.fillStyle = '#333';
  ctx.textBaseline = 'bottom';
  ctx.lineWidth = 2;
  for (const [index, slice] of (chart.getDatasetMeta(0).data as ArcElement[]).entries()) {
    const text = [tooltips?.[index] ?? []].flat().join(', ');
    // Slices without a tooltip, or hidden by the reader, get neither a line nor a place.
    if (!text || !chart.getDataVisibility(index)) continue;
    // Asks for the final position, not the one an animation has reached.
    const { x, y } = slice.getCenterPoint(true);
    const angle = Math.atan2(y - centreY, x - centreX);
    const radius = slice.outerRadius;
    const elbowX = centreX + Math.cos(angle) * (radius + outwards);
    const isLeft = elbowX < centreX;
    const side = taken[isLeft ? 'left' : 'right'];
    // Slices follow each other clockwise, down the right side and up the left, so labels give way
    // in that same direction.
    const endY = findPlace(centreY + Math.sin(angle) * (radius + sidewards), side, isLeft ? -height : height);
    side.push(endY);
    const endX = centreX + (isLeft ? -1 : 1) * (radius + outwards);
    ctx.strokeStyle = colourOf(dataset.backgroundColor, index);
    ctx.beginPath();
    // The centre of a slice lies halfway to the rim if the pie has no hole; twice that distance is
    // the rim.
    ctx.moveTo(2 * x - centreX, 2 * y - centreY);
    ctx.lineTo(elbowX, endY);
    ctx.lineTo(endX, endY);
    ctx.stroke();
    ctx.textAlign = isLeft ? 'right' : 'left';
    const room = isLeft ? endX : chart.width - endX;
    for (const [line, words] of wrap(ctx, text, room).entries())
      ctx.fillText(words, endX, endY + height / 2 + line * height);
  }
  ctx.restore();
}

/** As many words in each line as there is room for. */
function wrap(ctx: CanvasRenderingContext2D, text: string, room: number): string[] {
  const lines: string[] = [];
  for (const word of text.split(' ')) {
    const longer = [lines.at(-1), word].filter(Boolean).join(' ');
    // A word wider than the room still gets a line of its own, uncut.
    if (lines.length && ctx.measureText(longer).width <= room) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}

/** Labels of one side don't lie over each other. */
const findPlace = (wanted: number, taken: readonly number[], step: number): number =>
  taken.reduce((place, other) => (Math.abs(place - other) < height ? other + step : place), wanted);

const colourOf = (colours: unknown, index: number): string =>
  String(Array.isArray(colours) ? colours[index % colours.length] : colours);
