import { Component, computed, inject, input, linkedSignal, resource, viewChild } from '@angular/core';
import { Router, RouterLink, UrlTree } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ensureKnRequestError, isDictionary, isStringNotEmpty } from '@sdk';
import { ErrorService } from '@app/core/errors/error-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DeviceService } from '@library/foundation/device/device-service';
import { saveFile } from '@library/foundation/device/save-file';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import { WideContent } from '@library/kit/wide-content/wide-content';
import { Chart } from '../chart/chart';
import { getChartStyle } from '../chart/chart-types';
import { createChart, textOf } from '../chart/create-chart';
import { describeChart } from '../chart/describe-chart';
import type { ReportCell, ReportConfig, ReportData, ReportDataset } from '../report-models';
import { ReportService } from '../report-service';
import { toCsv } from './to-csv';

/** One report of a page, as a chart or as a table. */
@Component({
  selector: 'kh-report',
  imports: [Chart, Icon, Message, RouterLink, Skeleton, TranslatePipe, WideContent],
  templateUrl: './report-tile.html',
  styleUrl: './report-tile.css',
})
export class ReportTile {
  /** Until it is known, the tile keeps the place of a chart. */
  readonly reportConfig = input<ReportConfig>();
  /** What the filters of the page ask for; nothing while they are being read. */
  readonly params = input<Record<string, unknown>>();

  /** Whoever shows the reports says once for all of them that they are out of reach. */
  readonly isLossTold = input(false);

  private readonly reports = inject(ReportService);
  private readonly router = inject(Router);
  private readonly errors = inject(ErrorService);
  readonly chart = viewChild(Chart);
  protected readonly keys = { ...CommonTK, ...SharedTermsTK, ...ShellTK };
  protected readonly textOf = textOf;
  /** The native application can save no file. */
  protected readonly isInBrowser = !inject(DeviceService).isNative();

  protected readonly answer = resource({
    params: () => {
      const [config, params] = [this.reportConfig(), this.params()];
      return config && params && { report: config.identifier, params };
    },
    loader: ({ params: { report, params }, abortSignal: signal }) =>
      this.reports.getData(report, params, { signal }),
  });
  /** Why the platform could not be asked. */
  readonly lost = computed(() => {
    const error = this.answer.error();
    return this.errors.isOutOfReach(error) ? error : undefined;
  });
  protected readonly failure = computed(() => {
    const error = this.answer.error();
    return error && !(this.lost() && this.isLossTold()) ? ensureKnRequestError(error) : undefined;
  });
  /** What was shown stays, paled, until the next answer is there. */
  protected readonly data = linkedSignal<ReportData | undefined, ReportData | undefined>({
    source: () => (this.answer.hasValue() ? this.answer.value() : undefined),
    computation: (data, former) => data ?? former?.value,
  });

  protected readonly isTable = computed(() => this.reportConfig()?.chartType === 'table');
  /** Why there is no chart. Parts can't be of nothing, nor less than it; over time or beside others both may be. */
  protected readonly obstacle = computed(() => {
    const [config, data] = [this.reportConfig(), this.data()];
    if (!config || !data) return undefined;
    const values = data.datasets.flatMap(({ data }) => data);
    const { hasSlices } = getChartStyle(config.chartType);
    const parts = hasSlices ? values.map((value) => Number(textOf(value))) : [];
    if (parts.some((part) => part < 0)) return ShellTK.ReportResultNegativeLabel;
    const isEmpty = hasSlices ? !parts.some((part) => part > 0) : !values.length;
    return isEmpty ? ShellTK.ReportResultNoDataLabel : undefined;
  });
  protected readonly drawing = computed(() => {
    const [config, data] = [this.reportConfig(), this.data()];
    return config && data && !this.isTable() && !this.obstacle() ? createChart(config, data) : undefined;
  });
  protected readonly description = computed(() => {
    const data = this.data();
    return data ? describeChart(this.reportConfig()?.title, data) : '';
  });
  protected readonly rows = computed(() =>
    this.data()?.datasets.map(({ data }) => data.map((cell) => this.toCell(cell))),
  );

  readonly retry = () => void this.answer.reload();

  protected download(): void {
    const { title, identifier } = this.reportConfig()!;
    const name = title || identifier;
    const [chart, data] = [this.chart(), this.data()];
    if (chart) return saveFile(`${name}.png`, chart.getPicture());
    if (!data) return;
    saveFile(`${name}.csv`, URL.createObjectURL(new Blob([toCsv(data)], { type: 'text/csv' })));
  }

  private toCell(item: ReportDataset['data'][number]): ReportCell & { text: string; link?: UrlTree } {
    const cell: ReportCell = isDictionary(item) ? item : {};
    const { hyperlink } = cell;
    // Read by the router, so that it leads nowhere but into the application.
    const link = isStringNotEmpty(hyperlink)
      ? this.router.parseUrl(`/${hyperlink.replace(/^[/\\]+/, '')}`)
      : undefined;
    return { ...cell, text: textOf(item), link };
  }
}
