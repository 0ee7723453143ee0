import { Component, computed, inject, input, linkedSignal, resource, viewChild } from '@angular/core';
import { Router, RouterLink, UrlTree } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ensureKnRequestError, isDictionary } from '@sdk';
import { ShellTK } from '@app/core/dictionaries/shell';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import { Chart } from '../chart/chart';
import { createChart, textOf } from '../chart/create-chart';
import { describeChart } from '../chart/describe-chart';
import type { ReportCell, ReportConfig, ReportData } from '../report-models';
import { ReportService } from '../report-service';
import { saveFile } from '../save-file';
import { toCsv } from './to-csv';

/** One report of a page, as a chart or as a table. */
@Component({
  selector: 'kh-report',
  imports: [Chart, Icon, Message, RouterLink, Skeleton, TranslatePipe],
  templateUrl: './report-tile.html',
  styleUrl: './report-tile.css',
})
export class ReportTile {
  readonly reportConfig = input.required<ReportConfig>();
  /** What the filters of the page ask for; nothing while they are being read. */
  readonly params = input<Record<string, unknown>>();

  private readonly reports = inject(ReportService);
  private readonly router = inject(Router);
  private readonly chart = viewChild(Chart);
  protected readonly keys = { ...CommonTK, ...SharedTermsTK, ...ShellTK };
  protected readonly textOf = textOf;

  protected readonly answer = resource({
    params: () => this.params(),
    loader: async ({ params, abortSignal: signal }): Promise<ReportData> => {
      const data = await this.reports.getData(this.reportConfig().identifier, params, { signal });
      if (!isDictionary(data)) throw new Error('ReportTile: the answer holds no data');
      return data;
    },
  });
  protected readonly error = computed(() => {
    const error = this.answer.error();
    return error && ensureKnRequestError(error);
  });
  /** What was shown stays, paled, until the next answer is there. */
  protected readonly data = linkedSignal<ReportData | undefined, ReportData | undefined>({
    source: () => (this.answer.hasValue() ? this.answer.value() : undefined),
    computation: (data, former) => data ?? former?.value,
  });

  protected readonly isTable = computed(() => this.reportConfig().chartType === 'table');
  protected readonly isEmpty = computed(() => !this.data()?.datasets?.some(({ data }) => data?.length));
  protected readonly drawing = computed(() => {
    const data = this.data();
    return data && !this.isTable() && !this.isEmpty() ? createChart(this.reportConfig(), data) : undefined;
  });
  protected readonly description = computed(() =>
    describeChart(this.reportConfig().title, this.data() ?? {}),
  );
  protected readonly rows = computed(() =>
    (this.data()?.datasets ?? []).map(({ data = [] }) => data.map((cell) => this.toCell(cell as ReportCell))),
  );

  protected readonly retry = () => void this.answer.reload();

  protected download(): void {
    const name = this.reportConfig().title || this.reportConfig().identifier;
    const chart = this.chart();
    if (chart) return saveFile(`${name}.png`, chart.getPicture());
    const url = URL.createObjectURL(new Blob([toCsv(this.data() ?? {})], { type: 'text/csv' }));
    saveFile(`${name}.csv`, url);
    // The browser has taken it by then.
    setTimeout(() => URL.revokeObjectURL(url), 60_000);
  }

  private toCell(cell: ReportCell): Partial<ReportCell> & { text: string; link?: UrlTree } {
    const { hyperlink } = cell;
    // Read by the router, so that it leads nowhere but into the application.
    const link = hyperlink ? this.router.parseUrl(`/${hyperlink.replace(/^[/\\]+/, '')}`) : undefined;
    return { ...(typeof cell === 'object' ? cell : {}), text: textOf(cell), link };
  }
}
