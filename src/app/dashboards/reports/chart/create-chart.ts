/*
 * Turns a report's settings and data into the configuration from which the library draws a chart.
 * The style of the chart type decides on axes, legend, borders and how far names are shortened;
 * what the report itself says is laid over or under these defaults. Names exist twice: shortened
 * in the data that is drawn, and whole in the closures of the tooltips. The report's own fields
 * travel along in each dataset, because the label formatters read them back from there.
 */
import type { ChartConfiguration, ChartDataset, ChartType, Plugin, TooltipItem } from 'chart.js';
import { color as readColour } from 'chart.js/helpers';
import type { Context } from 'chartjs-plugin-datalabels';
import { isDictionary, isNumber } from '@sdk';
import { numberText, withoutNoise } from '@library/foundation/number-text';
import {
  DataLabelContent,
  ReportAxis,
  ReportConfig,
  ReportData,
  ReportDataLabels,
  ReportDataset,
  ReportPoint,
} from '../report-models';
import { ChartStyle, getChartStyle } from './chart-types';
import { getSeriesColour, getSliceColours, toColour } from './report-colours';

/** Pictures of a chart have a ground too. */
const ground: Plugin = {
  id: 'custom_canvas_background_color',
  // The canvas has just been cleared and is transparent, and would be so in an exported picture.
  // Painting goes behind whatever is there; without the restore, all that follows would be painted
  // behind the white as well.
  beforeDraw({ ctx, width, height }) {
    ctx.save();
    ctx.globalCompositeOperation = 'destination-over';
    ctx.fillStyle = '#fff';
    ctx.fillRect(0, 0, width, height);
    ctx.restore();
  },
};

/** How many letters of a name a legend shows on a phone. */
const inLegend = 32;

/** Made anew for each drawing: the library writes into what it is given. */
export function createChart(config: ReportConfig, data: ReportData): ChartConfiguration {
  const { chartType, legend, datalabels } = config;
  const { labels, datasets } = data;
  const style = getChartStyle(chartType);
  // Kept whole for the titles of the tooltips, as the labels below are shortened.
  const names = labels.map(textOf);
  const series = shortenAll(
    datasets.map(({ label = '' }) => label),
    inLegend,
  );
  // The type is passed on unchecked. One that the library doesn't know makes its constructor
  // throw, which the chart component catches.
  return {
    type: chartType as ChartType,
    data: {
      labels: shortenAll(names, style.longestName).map((name) =>
        style.hasTwoLines ? toTwoLines(name) : name,
      ),
      datasets: datasets.map((dataset, index) => ({
        ...createDataset(style, dataset, index),
        label: series[index],
      })),
    },
    options: {
      responsive: true,
      maintainAspectRatio: false,
      layout: { padding: style.hasSlices ? 24 : 0 },
      scales: style.hasAxes ? createScales(config, data) : {},
      plugins: {
        legend: { ...legend, align: 'start', ...(style.hasSlices && { display: false }) },
        datalabels: createLabels(datalabels),
        tooltip: {
          callbacks: {
            // The list of points may be empty, and then there is no title.
            title: ([point]: TooltipItem<ChartType>[]) => (point && names[point.dataIndex]) ?? '',
            // Takes the report's dataset, not the chart's, whose label has been shortened.
            label: (point: TooltipItem<ChartType>) => describePoint(datasets[point.datasetIndex], point),
          },
        },
      },
    } as ChartConfiguration['options'],
    plugins: [ground],
  };
}

/**
 * Takes the value out of a dictionary and gives an empty text for null, undefined or a dictionary
 * without a value. Zero stays "0".
 */
export function textOf(item: string | number | object | null | undefined): string {
  const value: unknown = isDictionary(item) ? item['value'] : item;
  return String((isNumber(value) ? withoutNoise(value) : value) ?? '');
}

/** Those that would look alike lose what they have in common. */
function shortenAll(names: readonly string[], longestName?: number): string[] {
  const short = names.map((name) => shorten(name, longestName));
  return names.map((name, index) => {
    // A set of whole names: the same name given twice is no pair of twins, and keeps its usual
    // short form.
    const twins = new Set(names.filter((_, other) => short[other] === short[index]));
    return twins.size > 1 ? shorten(cutCommon(name, [...twins]), longestName) : short[index];
  });
}

/** Word by word, from both ends. */
function cutCommon(name: string, twins: readonly string[]): string {
  // Of "Inspection of the eastern crane at the harbour" and its western twin, the fourth word is
  // the first to differ from the front and also from the back, which leaves "…eastern…".
  const words = name.split(' ');
  const isCommon = (word: string | undefined, at: number) =>
    twins.every((twin) => twin.split(' ').at(at) === word);
  const first = words.findIndex((word, index) => !isCommon(word, index));
  // The index becomes negative here, so words are compared by their distance from the end, and
  // twins may have different numbers of words.
  const last = words.findLastIndex((word, index) => !isCommon(word, index - words.length));
  const rest = words.slice(Math.min(first, last), Math.max(first, last) + 1).join(' ');
  return `${first > 0 ? '…' : ''}${rest}${last < words.length - 1 ? '…' : ''}`;
}

/** Names often begin alike, and differ at their end. */
function shorten(name: string, longestName = 18): string {
  // The limit includes the ellipsis: 18 gives 9 + 1 + 8 letters. With a limit of Infinity every
  // name returns here.
  if (name.length <= longestName) return name;
  const half = (longestName - 1) / 2;
  return `${name.slice(0, Math.ceil(half)).trimEnd()}…${name.slice(-Math.floor(half)).trimStart()}`;
}

/** Broken at the space that is nearest to its middle. */
function toTwoLines(name: string): string[] {
  const words = name.split(' ');
  // One pair for each space. "one two three" gives "one / two three", 9 letters wide, and "one two
  // / three", 7 wide, which wins. A single word gives no pair and stays on one line.
  const lines = words
    .slice(1)
    .map((_, index) => [words.slice(0, index + 1).join(' '), words.slice(index + 1).join(' ')]);
  const widthOf = (pair: string[]) => Math.max(...pair.map(({ length }) => length));
  return lines.sort((a, b) => widthOf(a) - widthOf(b))[0] ?? [name];
}

function createScales({ xAxis, yAxis }: ReportConfig, { isOverTime, datasets }: ReportData) {
  // Points without a radius count as 0. If the largest is 10, both scales get 20% more room;
  // without circles they get 0%.
  const radii = datasets.flatMap(({ data }) =>
    data.map((point) => (isDictionary(point) && Number(point['r'])) || 0),
  );
  // Circles at the edge would cover the legend, also of a chart on a phone.
  const grace = `${2 * Math.max(0, ...radii)}%`;
  // Limits are repeated beside the ticks because the library reads them from the scale itself.
  const toScale = ({ label, stacked, ticks }: ReportAxis = {}) => ({
    title: { display: !!label, text: label ?? '' },
    grace,
    ...(stacked !== undefined && { stacked }),
    ...(ticks && { ticks, min: ticks.min, max: ticks.max }),
  });
  const x = toScale(xAxis);
  // Of times that have no room some are left out; of other names all have to be read, slanted if need be.
  return { y: toScale(yAxis), x: isOverTime ? { ...x, ticks: { ...x.ticks, maxRotation: 0 } } : x };
}

/** On any colour, and beside it. */
const readable = { color: '#222222', textStrokeColor: '#ffffff', textStrokeWidth: 3 };

/**
 * What is no number goes through unchanged; for null the plugin writes nothing.
 */
const toLabel = (value: unknown) =>
  typeof value === 'number' ? numberText(value, { isParted: true }) : value;

/**
 * Without any settings no labels are drawn; settings that don't mention display turn them on.
 */
function createLabels({ content, display = true, ...options }: ReportDataLabels = { display: false }) {
  const datasetOf = (context: Context) => context.dataset as unknown as ReportDataset;
  const formatters: Record<DataLabelContent, (value: never, context: Context) => unknown> = {
    [DataLabelContent.DatasetLabel]: (_, context) => datasetOf(context).label,
    // Undefined would make the plugin fall back to the raw value, so a missing label has to be
    // null.
    [DataLabelContent.DataLabel]: (_, context) => datasetOf(context).labels?.[context.dataIndex] ?? null,
    [DataLabelContent.Value]: toLabel,
    [DataLabelContent.X]: ({ x }: ReportPoint) => toLabel(x),
    [DataLabelContent.Y]: ({ y }: ReportPoint) => toLabel(y),
    [DataLabelContent.R]: ({ r }: ReportPoint) => toLabel(r),
  };
  // The order matters: the report's options replace the readable defaults, but not the display
  // worked out here. A report with a colour of its own gets no outline either.
  return {
    ...(!options['color'] && readable),
    ...options,
    // Of labels that would cover each other only some can be read.
    display: display && 'auto',
    ...(content && { formatter: formatters[content] }),
  };
}

/**
 * A tooltip from the report replaces the whole line, otherwise it reads like "Ropes: 500".
 */
const describePoint = (
  { tooltips, label = '' }: ReportDataset,
  { dataIndex, formattedValue }: TooltipItem<ChartType>,
): string | string[] => tooltips?.[dataIndex] ?? `${label}: ${formattedValue}`;

function createDataset(style: ChartStyle, dataset: ReportDataset, position: number): ChartDataset {
  const { hasSlices, border, opacity } = style;
  const { color, tension = 0 } = dataset;
  const own = Array.isArray(color) ? color.map(toColour) : color && toColour(color);
  const colour = own || (hasSlices ? getSliceColours() : getSeriesColour(position));
  // Taken before fading, so a radar keeps a solid outline around its pale area.
  const borderColor = border?.colour ?? colour;
  // Spreading the dataset first keeps its labels and tooltips within reach of the formatters, and
  // lets the colours worked out here replace the raw ones.
  return {
    ...dataset,
    tension,
    backgroundColor: opacity ? fade(colour, opacity) : colour,
    hoverBorderWidth: border ? 1 : 0,
    ...(border && { borderColor, hoverBorderColor: borderColor, borderWidth: border.width }),
  } as unknown as ChartDataset;
}

/**
 * Takes one colour or many and gives a list in either case.
 */
const fade = (colours: string | string[], opacity: number) =>
  [colours].flat().map((colour) => readColour(colour).alpha(opacity).rgbString());
