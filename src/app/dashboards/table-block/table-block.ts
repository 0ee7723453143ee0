import {
  Component,
  Injector,
  computed,
  effect,
  inject,
  input,
  resource,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ErrorType, KnRequestError, ensureKnRequestError } from '@sdk';
import { ErrorMessage } from '@app/content/error-message/error-message';
import { ShellTK } from '@app/core/dictionaries/shell';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { Table } from '@library/filters-tables/table/table';
import type { TableConfig } from '@library/filters-tables/table/table-config';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Sort } from '@library/foundation/sort';
import { Expander } from '@library/kit/expander/expander';
import { ExpanderHeader } from '@library/kit/expander/expander-header';
import { Icon } from '@library/kit/icon/icon';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import type { TableManager } from '../table-managers/table-manager';
import { tableProviders } from '../table-managers/table-providers';
import type { TableItem } from '../tables/listed-records';
import type { RecordSource } from '../tables/record-source';
import { ModuleInfo, PublishedTables } from '../tables/table-page-config';

const usualSize = 5;

/** The first rows of a table, as a part of a dashboard or of a record's page. */
@Component({
  selector: 'kh-table-module, kh-dashboard-table',
  imports: [ErrorMessage, Expander, ExpanderHeader, Icon, RouterLink, Skeleton, Table, TranslatePipe],
  templateUrl: './table-block.html',
  styleUrl: './table-block.css',
  host: { '[hidden]': 'isHidden()' },
})
export class TableBlock {
  readonly module = input.required<ModuleInfo>();
  readonly title = input<string>();
  readonly pageSize = input<number>();
  /** Commands that lead to the whole table. */
  readonly link = input.required<unknown[]>();
  readonly hidesEmpty = input(false);

  private readonly tables = inject(PublishedTables);
  private readonly injector = inject(Injector);
  protected readonly keys = { ...SharedTermsTK, ...ShellTK };

  protected readonly manager = resource({
    params: () => this.module(),
    loader: async ({ params: module }) => {
      const page = await this.tables.get(module.identifier);
      const { sourceType = page.table.sourceType } = module;
      if (page.table.sourceType !== sourceType) throw new KnRequestError('', ErrorType.NotFound);
      const parent = this.injector;
      const injector = Injector.create({ providers: tableProviders(page, module), parent });
      return injector.get(TableContainerManager) as unknown as TableManager;
    },
  });
  protected readonly error = computed(() => {
    const error = this.manager.error();
    return error && ensureKnRequestError(error);
  });
  private readonly table = viewChild<Table<TableItem>>(Table);
  /** Only a table that has answered without a row is empty. */
  readonly isEmpty = computed(() => {
    const { empty = false, exhausted = false } = this.table()?.status ?? {};
    return this.isMissing() || (empty && exhausted);
  });
  /** What the user may not see, or is gone, is left out. */
  private readonly isMissing = computed(() =>
    [ErrorType.Forbidden, ErrorType.NotFound].includes(this.error()?.type ?? ErrorType.Unknown),
  );
  protected readonly isHidden = computed(() => this.isMissing() || (this.hidesEmpty() && this.isEmpty()));

  protected readonly config = computed((): TableConfig<TableItem> | undefined => {
    const manager = this.manager.value();
    if (!manager) return undefined;
    const { columns, row, trackByFn } = manager.tableConfig;
    return {
      columns: columns.map((column) => ({ ...column, sortable: false })),
      row,
      trackByFn,
      pageSize: this.pageSize() ?? usualSize,
      // Tells whether there is more to see.
      exhaustAhead: true,
    };
  });
  protected readonly source = signal<RecordSource<TableItem> | undefined>(undefined);
  protected readonly count = resource({
    params: () => this.source(),
    loader: ({ params: source }) => source.count,
  });

  protected readonly retry = () => this.reload();

  constructor() {
    effect(() => this.start(this.manager.value()));
  }

  reload(): void {
    if (this.manager.error()) this.manager.reload();
    else this.start(this.manager.value());
  }

  private start(manager: TableManager | undefined): void {
    const sort = Sort.fromString(manager?.defaultSort);
    this.source.set(untracked(() => manager?.createDataSource({ sort })));
  }
}
