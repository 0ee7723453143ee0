/*
 * Shows one published table with its breadcrumbs and, where counting is enabled, the number of
 * results. The container hands over each new data source through dataSourceChange; updateCount
 * then waits for the count of that source and feeds two signals, which the status line reads.
 * Adding goes to the manager where it has an add method, and otherwise to a route relative to this
 * one.
 */
import { Component, inject, input, signal } from '@angular/core';
import { ActivatedRoute, Router, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { KeptPlace } from '@app/content/kept-place';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { MasterDetail } from '@app/core/master-detail';
import { newSegment } from '@app/core/route-segments';
import { TableContainer } from '@library/filters-tables/container/table-container';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { TableSyncRoute } from '@library/filters-tables/container/table-sync-route';
import type { TableDataSource } from '@library/filters-tables/table/table-data-source';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import type { TableManager } from '../table-managers/table-manager';
import { isRecordCountEnabled } from '../tables/count-records';
import { TablePageConfig } from '../tables/table-page-config';

/** A published table; the record that is opened from it stands beside it or over it. */
@Component({
  selector: 'kv-table-page',
  imports: [
    Breadcrumbs,
    KeptPlace,
    MasterDetail,
    RouterOutlet,
    TableContainer,
    TableSyncRoute,
    TranslatePipe,
  ],
  template: `
    <div class="master" knMasterDetail>
      <kn-table-container
        class="list-md"
        kvKeptPlace
        knSyncRoute
        (addItem)="add($event)"
        (dataSourceChange)="updateCount($event)"
      >
        @if (breadcrumbs.length > 1) {
          <kn-breadcrumbs title [breadcrumbs]="breadcrumbs" />
        }
        @if (isCounted) {
          <span info role="status" [class.outdated]="isCounting()">
            @if (count() !== undefined) {
              {{ count() }} {{ keys.ResultsLabel | translate }}
            } @else if (!isCounting()) {
              {{ keys.RecordCountErrorMessage | translate }}
            }
          </span>
        }
      </kn-table-container>
    </div>
    <router-outlet />
  `,
  styleUrl: './table-page.css',
  providers: [BreadcrumbsService],
})
export class TablePage {
  readonly title = input('');

  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly manager = inject(TableContainerManager) as unknown as TableManager;
  private readonly trail = inject(BreadcrumbsService);
  private readonly table = inject(TablePageConfig).table;
  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };

  /**
   * Calls inject itself, so it has to stay in an initializer or the constructor, and below the
   * table that it reads.
   */
  protected readonly isCounted = isRecordCountEnabled(this.table);
  protected readonly count = signal<number | undefined>(undefined);
  /**
   * True from the start, so that the status line stays empty instead of showing the error before
   * the first data source arrives.
   */
  protected readonly isCounting = signal(true);
  /**
   * Serves as the token of the latest search: updateCount compares the promise by identity.
   */
  private counted?: TableDataSource['count'];
  protected readonly breadcrumbs;

  constructor() {
    // The component provides the service itself, so this title belongs to the instance of this
    // page alone.
    this.trail.title = this.table.title;
    this.breadcrumbs = this.trail.getBreadcrumbs();
  }

  protected add(option?: string): void {
    if (this.manager.add) this.manager.add(option);
    else void this.router.navigate([newSegment], { relativeTo: this.route });
  }

  protected async updateCount(source: TableDataSource<object>): Promise<void> {
    const counted = (this.counted = source.count);
    // The former number stays in count meanwhile and is only marked as outdated.
    this.isCounting.set(true);
    // A RecordSource turns a failed count into undefined. With isCounting false again, that is
    // what makes the template show the error message.
    const count = await counted;
    // Another search has taken the place of this one, or a change.
    if (this.counted !== counted) return;
    this.count.set(count);
    this.isCounting.set(false);
  }
}
