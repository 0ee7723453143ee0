/*
 * Opens a published table in an injector of its own and shows its first rows, with sorting
 * switched off. The module leads to a manager, the manager to a source of records, and the source
 * feeds the table and the count. The status of the rendered table then decides whether the block
 * is awaited, empty or failed, and so whether it is hidden. Heights, folding and sideways
 * scrolling are remembered under one name, so that a return finds the block much as it was left.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  OnInit,
  afterRenderEffect,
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
import { ContentType, ErrorType, KnRequestError, PublishedContent, ensureKnRequestError } from '@sdk';
import { ErrorMessage } from '@app/content/error-message/error-message';
import { KeptPlaces } from '@app/content/kept-places';
import { injectOpener } from '@app/content/node/inject-opener';
import { ShellTK } from '@app/core/dictionaries/shell';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { Table, defaultPageSize } from '@library/filters-tables/table/table';
import type { TableConfig } from '@library/filters-tables/table/table-config';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Sort } from '@library/foundation/sort';
import { Expander } from '@library/kit/expander/expander';
import { ExpanderHeader } from '@library/kit/expander/expander-header';
import { Icon } from '@library/kit/icon/icon';
import { KeptHeights } from '@library/kit/kept-heights';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import type { TableManager } from '../table-managers/table-manager';
import type { TableItem } from '../tables/listed-records';
import type { RecordSource } from '../tables/record-source';
import { ModuleInfo, TablePageConfig } from '../tables/table-page-config';

/** The first rows of a table, as a part of a dashboard or of a record's page. */
@Component({
  selector: 'kh-table-module, kh-dashboard-table',
  imports: [ErrorMessage, Expander, ExpanderHeader, Icon, RouterLink, Skeleton, Table, TranslatePipe],
  templateUrl: './table-block.html',
  styleUrl: './table-block.css',
  host: {
    '[hidden]': 'isHidden()',
    '[class.awaited]': 'isAwaited()',
    '[style.--rows]': 'size()',
    '[style.--room.px]': 'room()',
  },
})
export class TableBlock implements OnInit {
  readonly module = input.required<ModuleInfo>();
  readonly title = input<string>();
  readonly pageSize = input<number>();
  /** Commands that lead to the whole table. */
  readonly link = input.required<unknown[]>();
  readonly hidesEmpty = input(false);

  private readonly opener = injectOpener();
  private readonly content = inject(PublishedContent);
  private readonly heights = inject(KeptHeights);
  private readonly places = inject(KeptPlaces);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  protected readonly keys = { ...SharedTermsTK, ...ShellTK };

  private readonly opening = resource({
    params: () => this.module(),
    loader: async ({ params: module, abortSignal: signal }) => {
      const { identifier } = module;
      // The screen is loaded first and then opened with the module among its providers, so that
      // whatever the new injector creates can read it. The manager comes from that same injector.
      const screen = await this.opener.load(ContentType.Table, { identifier, signal });
      const { injector } = this.opener.open(screen, [{ provide: ModuleInfo, useValue: module }]);
      const { sourceType } = injector.get(TablePageConfig).table;
      // A module may state which type of source it expects. If the table has another, it counts as
      // not found, and `isMissing` hides the block; without a stated type the comparison always
      // holds.
      if (sourceType !== (module.sourceType ?? sourceType)) throw new KnRequestError('', ErrorType.NotFound);
      return injector.get(TableContainerManager) as unknown as TableManager;
    },
  });
  protected readonly manager = computed(() => (this.opening.hasValue() ? this.opening.value() : undefined));
  protected readonly error = this.opening.error;
  /** What is known of a table that could not be opened. */
  protected readonly name = resource({
    // Idle unless the opening failed, so a table that works costs no further request.
    params: () => (this.error() ? this.module().identifier : undefined),
    loader: async ({ params: identifier, abortSignal: signal }) => {
      // A second failure is swallowed, and the identifier then serves as the name.
      const table = await this.content.getTable(identifier, { signal }).catch(() => undefined);
      return table?.title || identifier;
    },
  });
  private readonly table = viewChild<Table<TableItem>>(Table);
  private readonly expander = viewChild(Expander);
  /** Only a table that has answered without a row is empty. */
  readonly isEmpty = computed(() => {
    // Before the table is rendered there is no status, and both defaults say false: not knowing is
    // not the same as being empty.
    const { empty = false, exhausted = false } = this.table()?.status ?? {};
    return this.isMissing() || (empty && exhausted);
  });
  /** What the user may not see, or is gone, is left out. */
  readonly isMissing = computed(() => {
    const error = this.error();
    return !!error && [ErrorType.Forbidden, ErrorType.NotFound].includes(ensureKnRequestError(error).type);
  });
  /** Nobody knows yet what there is to be seen. */
  protected readonly isAwaited = computed(() => {
    // The defaults are the reverse of those in `isEmpty`: without a status the block counts as
    // empty but not exhausted, hence awaited. The error of the opening steps in when the table
    // reports none, and ends the waiting.
    const { empty = true, exhausted = false, error = this.error() } = this.table()?.status ?? {};
    return empty && !exhausted && !error;
  });
  protected readonly size = computed(() => this.pageSize() ?? defaultPageSize);
  /**
   * The key for both the height and the place. Title and size are part of it, so the same table
   * shown with 5 and with 10 rows is remembered separately; a missing title is left out.
   */
  private readonly placeName = computed(() =>
    ['table', this.module().identifier, this.title(), this.size()].filter(Boolean).join(' '),
  );
  /** What comes late moves nothing that somebody is about to press. */
  protected readonly room = computed(() =>
    this.isAwaited() ? this.heights.get(this.placeName()) : undefined,
  );
  /**
   * A remembered height of 0 means that the block took no room last time, so it stays hidden while
   * awaited instead of appearing and vanishing again. Once it is no longer awaited, `room()` is
   * undefined and the other two conditions decide.
   */
  protected readonly isHidden = computed(
    () => this.isMissing() || this.room() === 0 || (this.hidesEmpty() && this.isEmpty()),
  );

  /**
   * The columns are copied before sorting is switched off, which leaves the configuration of the
   * manager as it is.
   */
  protected readonly config = computed((): TableConfig<TableItem> | undefined => {
    const manager = this.manager();
    if (!manager) return undefined;
    const { columns, row, trackByFn } = manager.tableConfig;
    return {
      columns: columns.map((column) => ({ ...column, sortable: false })),
      row,
      trackByFn,
      pageSize: this.size(),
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

  /** How who comes back has left it. */
  protected readonly left = signal<{ isFolded: boolean; scrolled: number } | undefined>(undefined);

  constructor() {
    // Runs again when the opening yields another manager, and clears the source while there is
    // none.
    effect(() => this.start(this.manager()));
    afterRenderEffect(() => {
      // The table can be scrolled only once its rows are rendered, hence the wait. `left` is read
      // untracked, so that setting it does not scroll by itself.
      if (!this.isAwaited()) this.wide?.scrollTo({ left: untracked(this.left)?.scrolled });
    });
    const height = new ResizeObserver(([{ borderBoxSize }]) => this.learnHeight(borderBoxSize[0]?.blockSize));
    // The observer reports once when it begins and then at changes of size, so a block that never
    // grows is measured too.
    height.observe(this.host);
    this.destroyRef.onDestroy(() => height.disconnect());
  }

  /**
   * The name of the place reads the required module, which is not bound yet in the constructor.
   */
  ngOnInit(): void {
    // A block without an expander counts as not folded, since undefined is not false.
    const read = () => ({
      isFolded: this.expander()?.isOpen() === false,
      scrolled: this.wide?.scrollLeft ?? 0,
    });
    this.left.set(this.places.keep(this.destroyRef, this.placeName, read));
  }

  reload(): void {
    // If the opening failed, there is no manager to start from: the table is opened anew and the
    // effect starts its source. Otherwise the manager is kept and only the source is replaced,
    // marked as renewing.
    if (this.error()) this.opening.reload();
    else this.start(this.manager(), true);
  }

  private get wide(): Element | null {
    return this.host.querySelector('.kn-sideways');
  }

  /** Of the whole block, not of one that the user has folded, nor of a failure. */
  private learnHeight(height = 0): void {
    const isFolded = this.expander()?.isOpen() === false;
    // A missing table is not counted as a failure here, so the height of its hidden block may be
    // learned. Any other error would leave the height of a message behind, and the next visit
    // would reserve the wrong room.
    const hasFailed = !this.isMissing() && (this.error() ?? this.table()?.status.error);
    if (!this.isAwaited() && !isFolded && !hasFailed) this.heights.learn(this.placeName(), height);
  }

  private start(manager: TableManager | undefined, renews = false): void {
    const sort = Sort.fromString(manager?.defaultSort);
    // Called from an effect, so the source is created untracked: signals read on the way would
    // otherwise become triggers and replace the source whenever they change.
    const source = untracked(() => manager?.createDataSource({ sort }));
    // Set before the source is published, so that the table and the count meet it with the mark in
    // place.
    if (source) source.renews = renews;
    this.source.set(source);
  }
}
