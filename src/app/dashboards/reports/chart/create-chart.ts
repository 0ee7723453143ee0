import type { Chart, ChartConfiguration, ChartDataset, ChartType, Plugin, TooltipItem } from 'chart.js';
import type { Context } from 'chartjs-plugin-datalabels';
import { isDictionary } from '@sdk';
import {
  DataLabelContent,
  ReportAxis,
  ReportConfig,
  ReportData,
  ReportDataLabels,
  ReportDataset,
  ReportPoint,
} from '../report-models';
import { pieLabels } from './pie-labels';
import { getSeriesColour, getSliceColours, toColour } from './report-colours';

/** Whose slices have colours of their own. */
const sliced = ['pie', 'doughnut', 'polarArea'];
const borderless = ['polarArea', 'scatter', 'bubble'];
/** In pixels, on either side. */
const labelRoom = 100;

/** Pictures of a chart have a ground too. */
const ground: Plugin = {
  id: 'custom_canvas_background_color',
  beforeDraw({ ctx, width, height }) {
    ctx.save();
    ctx.globalCompositeOperation = 'destination-over';
    ctx.fillStyle = '#fff';
    ctx.fillRect(0, 0, width, height);
    ctx.restore();
  },
};

/** Made anew for each drawing: the library writes into what it is given. */
export function createChart(config: ReportConfig, { labels, datasets }: ReportData): ChartConfiguration {
  const { chartType, legend, datalabels } = config;
  const isPie = chartType === 'pie';
  return {
    type: chartType as ChartType,
    data: {
      labels: labels.map(textOf),
      datasets: datasets.map((dataset, index) => createDataset(chartType, dataset, index)),
    },
    options: {
      responsive: true,
      maintainAspectRatio: false,
      scales: createScales(config),
      layout: { padding: isPie ? 50 : 0 },
      ...(isPie && { radius: leaveRoomForLabels }),
      plugins: {
        legend: legend ? { ...legend, align: 'start' } : { align: 'start' },
        datalabels: createLabels(datalabels),
        tooltip: { callbacks: { label: describePoint } },
      },
    } as ChartConfiguration['options'],
    plugins: isPie ? [ground, pieLabels] : [ground],
  };
}

/** They stand beside a pie, and need more room than its legend can spare. */
const leaveRoomForLabels = ({ chart: { width, chartArea } }: { chart: Chart }): number =>
  Math.min(width - 2 * labelRoom, chartArea.height) / 2;

export const textOf = (item: string | number | object | null | undefined): string =>
  String((isDictionary(item) ? item['value'] : item) ?? '');

function createScales({ xAxis, yAxis }: ReportConfig) {
  const toScale = ({ label, stacked, ticks }: ReportAxis) => ({
    title: { display: !!label, text: label ?? '' },
    ...(stacked !== undefined && { stacked }),
    ...(ticks && { ticks, min: ticks.min, max: ticks.max }),
  });
  return { ...(yAxis && { y: toScale(yAxis) }), ...(xAxis && { x: toScale(xAxis) }) };
}

function createLabels({ content, ...options }: ReportDataLabels = { display: false }) {
  const datasetOf = (context: Context) => context.dataset as unknown as ReportDataset;
  const memberOf = (name: keyof ReportPoint) => (value: ReportPoint) => value[name];
  const formatters: Record<DataLabelContent, (value: never, context: Context) => unknown> = {
    [DataLabelContent.DatasetLabel]: (_, context) => datasetOf(context).label,
    [DataLabelContent.DataLabel]: (_, context) => datasetOf(context).labels?.[context.dataIndex] ?? null,
    [DataLabelContent.Value]: (value) => value,
    [DataLabelContent.X]: memberOf('x'),
    [DataLabelContent.Y]: memberOf('y'),
    [DataLabelContent.R]: memberOf('r'),
  };
  return { ...options, ...(content && { formatter: formatters[content] }) };
}

function describePoint({ dataset, dataIndex, formattedValue }: TooltipItem<ChartType>): string | string[] {
  const { tooltips, label = '' } = dataset as unknown as ReportDataset;
  return tooltips?.[dataIndex] ?? `${label}: ${formattedValue}`;
}

function createDataset(chartType: string, dataset: ReportDataset, position: number): ChartDataset {
  const { color, label = '', tension = 0 } = dataset;
  const own = Array.isArray(color) ? color.map(toColour) : color && toColour(color);
  const backgroundColor = own || (sliced.includes(chartType) ? getSliceColours() : getSeriesColour(position));
  const isFilled = ['bar', 'pie', 'doughnut'].includes(chartType);
  const isBorderless = borderless.includes(chartType);
  return {
    ...dataset,
    label,
    tension,
    backgroundColor,
    hoverBorderWidth: isBorderless ? 0 : 1,
    ...(!isBorderless && {
      borderColor: isFilled ? '#ffffff' : backgroundColor,
      hoverBorderColor: isFilled ? '#ffffff' : backgroundColor,
      borderWidth:
        chartType === 'bar' ? { top: 1, bottom: 0, left: 0, right: 0 } : chartType === 'line' ? 2 : 1,
    }),
  } as unknown as ChartDataset;
}
