import type { ChartType } from 'chart.js';

/** How a type of chart is drawn, besides what its report says. */
export interface ChartStyle {
  /** Every value has a colour of its own, and stands for a part of the whole. */
  hasSlices?: boolean;
  /** Its names stand in a list below it, not in a legend. */
  isListed?: boolean;
  hasAxes?: boolean;
  /** How many letters of a name leave room for the chart; usually 18. */
  longestName?: number;
  /** Names stand around it: two short lines leave it more room than a long one. */
  hasTwoLines?: boolean;
  /** Without a colour that of what it surrounds. */
  border?: { width: number | Record<'top' | 'bottom' | 'left' | 'right', number>; colour?: string };
  /** Of areas that lie over each other. */
  opacity?: number;
}

/** How many letters of a name a legend shows on a phone. */
export const inLegend = 32;

const white = '#ffffff';

const chartStyles: Record<ChartType, ChartStyle> = {
  bar: {
    hasAxes: true,
    border: { width: { top: 1, bottom: 0, left: 0, right: 0 }, colour: white },
  },
  line: { hasAxes: true, border: { width: 2 } },
  scatter: { hasAxes: true },
  bubble: { hasAxes: true },
  radar: { hasTwoLines: true, border: { width: 2 }, opacity: 0.2 },
  pie: { longestName: Infinity, hasSlices: true, isListed: true, border: { width: 1, colour: white } },
  doughnut: { longestName: inLegend, hasSlices: true, border: { width: 1, colour: white } },
  polarArea: { longestName: inLegend, hasSlices: true },
};

/** Of a type that nobody knows, the drawing itself tells. */
export const getChartStyle = (type: string): ChartStyle => chartStyles[type as ChartType] ?? {};
