import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { TableAddress } from '@library/filters-tables/container/table-address';
import { FilterDisplay } from '@library/filters-tables/filters/filter-display/filter-display';
import { FilterInputs } from '@library/filters-tables/filters/filter-inputs/filter-inputs';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { KnDate } from '@library/inputs/date/date';
import { Radio } from '@library/inputs/radio/radio';
import { Drawer } from '@library/kit/drawer/drawer';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { Panel } from '@library/kit/panel/panel';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import type { ReportConfig } from '../report-models';
import { ReportService } from '../report-service';
import { ReportTile } from '../report-tile/report-tile';
import { ReportInterval, createDatePresets } from './date-presets';
import { ReportFilters } from './report-filters';

interface ExpectedReport {
  id: string;
  config?: ReportConfig;
  isMissing?: boolean;
}

/** The reports that a node of the navigation names, with what narrows them. */
@Component({
  selector: 'kh-report-page',
  imports: [
    Drawer,
    FilterDisplay,
    FilterInputs,
    Icon,
    KnDate,
    Message,
    Panel,
    Radio,
    ReportTile,
    Skeleton,
    TranslatePipe,
  ],
  templateUrl: './report-page.html',
  styleUrl: './report-page.css',
  providers: [ReportFilters, TableAddress],
})
export class ReportPage implements OnInit {
  readonly title = input<string>();
  readonly ids = input.required<string[]>();

  protected readonly filters = inject(ReportFilters);
  private readonly service = inject(ReportService);
  private readonly translate = inject(TranslateService);
  protected readonly keys = { ...CommonTK, ...SharedTermsTK, ...ShellTK, ...VeldraTK };

  protected readonly reports = signal<readonly ExpectedReport[]>([]);
  protected readonly showFilters = signal(false);
  protected readonly intervals = [
    { identifier: ReportInterval.Daily, name: this.text(ShellTK.ReportIncrementDaysLabel) },
    { identifier: ReportInterval.Weekly, name: this.text(ShellTK.ReportIncrementWeeksLabel) },
    { identifier: ReportInterval.Monthly, name: this.text(ShellTK.ReportIncrementMonthsLabel) },
  ];
  protected readonly presets = computed(() => {
    const { startDate, endDate, presetRanges } = this.filters.dates();
    const isOffered = startDate && endDate && presetRanges;
    return isOffered ? createDatePresets(this.filters.interval(), new Date()) : [];
  });

  ngOnInit(): void {
    this.reports.set(this.ids().map((id) => ({ id })));
    for (const id of this.ids()) void this.load(id);
  }

  /** An emptied field shows the usual day, which may be the one that it had. */
  protected setDay(field: KnDate, name: 'start' | 'end', day?: string | null): void {
    this.filters.write({ [name]: day ?? '' });
    if (!day) field.value = this.filters.usual[name];
  }

  protected print(): void {
    window.print();
  }

  private async load(id: string): Promise<void> {
    let found: Partial<ExpectedReport>;
    try {
      found = { config: await this.service.getConfig(id) };
    } catch (error) {
      console.warn(`Failed to load report with id ${id}`, error);
      found = { isMissing: true };
    }
    this.reports.update((reports) => reports.map((one) => (one.id === id ? { ...one, ...found } : one)));
    this.filters.configs.set(this.reports().flatMap(({ config }) => config ?? []));
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}
