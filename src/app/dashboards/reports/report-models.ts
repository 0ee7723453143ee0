import type { DataSourceType, FieldType } from '@sdk';

/** What the reporting service says of a report. */
export interface ReportConfig {
  identifier: string;
  title?: string;
  /** "table", or a type of chart. */
  chartType: string;
  /** In twelfths of the page. */
  width?: number;
  xAxis?: ReportAxis;
  yAxis?: ReportAxis;
  legend?: Record<string, unknown>;
  datalabels?: ReportDataLabels;
  customFilters?: ReportCustomFilter[];
  dateFilters?: ReportDateFilters;
}

export interface ReportAxis {
  label?: string;
  stacked?: boolean;
  ticks?: Record<string, unknown> & { min?: number; max?: number };
}

export enum DataLabelContent {
  DatasetLabel = 'dataset-label',
  DataLabel = 'data-label',
  Value = 'value',
  X = 'x',
  Y = 'y',
  R = 'r',
}

export interface ReportDataLabels {
  content?: DataLabelContent;
  display?: boolean;
  [option: string]: unknown;
}

export interface ReportCustomFilter {
  identifier: string;
  type: FieldType;
  label: string;
  options?: { identifier: string; name: string }[];
  loader?: ReportFilterLoaderConfig;
  /** Stands on the page itself, not in the drawer. */
  customPosition?: boolean;
}

export interface ReportFilterLoaderConfig {
  type: DataSourceType;
  id?: string;
  nameProperty?: string;
  identifierProperty?: string;
}

/** Which controls of the time a report offers. */
export interface ReportDateFilters {
  startDate?: boolean;
  endDate?: boolean;
  presetRanges?: boolean;
  intervals?: boolean;
}

export interface ReportData {
  /** The categories of a chart, or the headings of a table. */
  labels: (string | number | { value?: unknown } | null)[];
  /** The categories are days, weeks or months: whoever sees some of them knows the others. */
  isOverTime?: boolean;
  /** The series of a chart, or the rows of a table. */
  datasets: ReportDataset[];
}

export interface ReportDataset {
  label?: string;
  labels?: string[];
  data: (number | string | ReportCell | ReportPoint | null)[];
  color?: string | string[];
  tension?: number;
  tooltips?: (string | string[])[];
}

export interface ReportPoint {
  x: number;
  y: number;
  r?: number;
}

export interface ReportCell {
  value?: string | number;
  bold?: boolean;
  italic?: boolean;
  /** A path of the application. */
  hyperlink?: string;
}
