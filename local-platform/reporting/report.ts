import type { Document } from '../documents.ts';

/** What a request asks for, as the application writes it into the address. */
export type ReportParams = URLSearchParams;

export interface ReportAnswer {
  labels: unknown[];
  datasets: object[];
}

/** A report over the submissions of one bucket. */
export interface Report {
  bucket: string;
  config: { title: string; chartType: string; [option: string]: unknown };
  compute(documents: Document[], params: ReportParams): ReportAnswer;
}
