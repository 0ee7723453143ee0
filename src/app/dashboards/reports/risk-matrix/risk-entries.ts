/*
 * Supplies a table with the risks behind a map. Each `load` asks `ReportService` for one page and
 * puts either the data or the error on the stream, so a failed request reaches the table there and
 * not as a rejection.
 */
import { RequestAnalyticsOrigin, isArrayOfType, isDictionary } from '@sdk';
import { TableDataSource, TableLoadOptions } from '@library/filters-tables/table/table-data-source';
import type { ReportService } from '../report-service';
import type { RiskEntry } from './risk-models';

/** The risks that a map counts, page by page. */
export class RiskEntries extends TableDataSource<RiskEntry> {
  override readonly filtered: boolean;

  constructor(
    private readonly reports: ReportService,
    private readonly params: Record<string, unknown>,
  ) {
    super();
    // One key is enough, whatever its value.
    this.filtered = Object.keys(params).length > 0;
  }

  async load({ offset, limit }: TableLoadOptions): Promise<void> {
    // Limit and offset come last, so the fixed params can't override the paging.
    const params = { ...this.params, limit, offset };
    const analytics = { origin: RequestAnalyticsOrigin.Report, id: 'risk-report' };
    const isAnswer = (answer: unknown) => isArrayOfType(answer, isDictionary);
    const options = { params, analytics, isAnswer, signal: this.loadController?.signal };
    try {
      const data = await this.reports.get<RiskEntry[]>(['risk-report', 'entries'], options);
      this.stream.next({ data });
    } catch (error) {
      this.stream.next({ error });
    }
  }
}
