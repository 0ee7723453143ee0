import type { ChartType } from 'chart.js';

/** How a type of chart is drawn, besides what its report says. */
export interface ChartStyle {
  /**
   * Every value has a colour of its own, and stands for a part of the whole. Its names stand in a list below it: a
   * legend would have no room for them.
   */
  hasSlices?: boolean;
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
  pie: { longestName: Infinity, hasSlices: true, border: { width: 1, colour: white } },
  doughnut: { longestName: Infinity, hasSlices: true, border: { width: 1, colour: white } },
  polarArea: { longestName: Infinity, hasSlices: true },
};

/** Of a type that nobody knows, the drawing itself tells. */
export const getChartStyle = (type: string): ChartStyle => chartStyles[type as ChartType] ?? {};
