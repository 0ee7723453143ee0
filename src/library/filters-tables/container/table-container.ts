/*
 * Ties a table to its search field, sort order, filters and download, and decides when a new list
 * is needed. User changes and inputs from outside both go into one TableSearch; after a short
 * pause, reload creates a data source from what it then holds and puts it into a signal that the
 * table and the listeners follow. Changes by the user are also announced through the input
 * manager, whereas inputs from outside are not, so they do not echo back. The serialised inputs of
 * the last list tell whether a new one merely renews it.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  effect,
  inject,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { DeviceService } from '@library/foundation/device/device-service';
import { saveFile } from '@library/foundation/device/save-file';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Sort } from '@library/foundation/sort';
import { Search } from '@library/inputs/search/search';
import { Drawer } from '@library/kit/drawer/drawer';
import { Help } from '@library/kit/help/help';
import { Icon } from '@library/kit/icon/icon';
import { ModalService } from '@library/kit/modal/modal.service';
import { OptionsModal } from '@library/kit/modal/options-modal/options-modal';
import { Panel } from '@library/kit/panel/panel';
import { ToastService } from '@library/kit/toast/toast.service';
import { FilterDisplay } from '../filters/filter-display/filter-display';
import type { FilterValues } from '../filters/filter-entry';
import { FilterInputs } from '../filters/filter-inputs/filter-inputs';
import { TableStyleClasses } from '../table/display-mode';
import { MoreMenu } from '../table/parts/more-menu';
import { SortMenu } from '../table/parts/sort-menu';
import { Table } from '../table/table';
import { TableDataSource } from '../table/table-data-source';
import type { TableInputs } from '../table/table-inputs';
import { TablePreferencesProvider } from '../table/table-preferences';
import { watchClasses } from '../table/watch-classes';
import { ItemUpdate, TableContainerManager } from './table-container-manager';
import { TableSearch } from './table-search';
import { TableSortStorage } from './table-sort-storage';
import { TableSyncRoute } from './table-sync-route';

/** Changes that follow each other within this time make one new list. */
const pause = 350;

/** A list with all that finds something in it: search, order, filters and columns. */
@Component({
  selector: 'kn-table-container',
  imports: [
    Drawer,
    FilterDisplay,
    FilterInputs,
    Help,
    Icon,
    MoreMenu,
    Panel,
    Search,
    SortMenu,
    Table,
    TranslatePipe,
  ],
  templateUrl: './table-container.html',
  styleUrl: './table-container.css',
  host: { class: 'kn-fills' },
})
export class TableContainer {
  readonly filterChange = output<FilterValues>();
  /** The identifier of what is to be added, where there is a choice. */
  readonly addItem = output<string | undefined>();
  readonly dataSourceChange = output<TableDataSource<object>>();

  protected readonly manager = inject(TableContainerManager);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  private readonly device = inject(DeviceService);
  protected readonly keys = { ...CommonTK, ...SharedTermsTK };

  /**
   * Has to stand before the search field, as do the address and the manager: fields are
   * initialised in order, and the search takes them in at once.
   */
  protected readonly sorting = new TableSortStorage(
    inject(TablePreferencesProvider, { optional: true }),
    this.manager.tableConfig.id,
    Sort.fromString(this.manager.defaultSort),
    this.manager.tableConfig.columns,
  );
  /**
   * Looks on this very element only, so a sync directive on some outer table is not picked up.
   * Null when the table does not follow the address.
   */
  private readonly address = inject(TableSyncRoute, { self: true, optional: true });
  /**
   * The second argument turns inputs into a text for comparison: the form used in the address
   * where there is an input manager, the raw inputs otherwise.
   */
  protected readonly search = new TableSearch(
    this.sorting,
    (inputs) => JSON.stringify(this.manager.inputManager?.serializeInputs(inputs) ?? inputs),
    this.address?.asked,
  );
  private scheduled?: ReturnType<typeof setTimeout>;

  protected readonly dataSource = signal<TableDataSource<object> | undefined>(undefined);
  /** What it lists, as text. */
  private listed?: string;
  protected readonly showFilters = signal(false);
  protected readonly isDownloading = signal(false);
  private readonly classes = watchClasses();
  protected readonly tableClass = computed(() =>
    this.classes()
      .filter((name) => TableStyleClasses.includes(name))
      .join(' '),
  );
  protected readonly table = viewChild.required<Table>(Table);
  private readonly panel = viewChild(Panel);

  private readonly head = viewChild.required<ElementRef<Element>>('head');
  /**
   * An initial value until the observer has measured the bar for the first time.
   */
  protected readonly headHeight = signal(56);

  constructor() {
    this.followHead();
    // Runs before the effect is created, so tellSource finds a source from its first run. The
    // panel does not exist yet, which is why reload reaches for it optionally.
    this.reload();
    effect(() => this.tellSource());
    const { reload, update, updateItem, seenItem } = this.manager;
    reload?.pipe(takeUntilDestroyed()).subscribe(() => this.reload());
    update?.pipe(takeUntilDestroyed()).subscribe((inputs) => {
      // Reloads only if the inputs change something for the search; an address that repeats what
      // is listed costs no request.
      if (this.search.follow(inputs)) this.reloadSoon();
    });
    // Names that arrive later are handed to the search without a reload, because the list is
    // already asked for by id.
    this.address?.named.pipe(takeUntilDestroyed()).subscribe((filters) => this.search.name(filters));
    updateItem?.pipe(takeUntilDestroyed()).subscribe((change) => this.updateItem(change));
    seenItem?.pipe(takeUntilDestroyed()).subscribe((item) => this.table().renew([item]));
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.scheduled);
      this.dataSource()?.disconnect();
    });
  }

  reload(): void {
    // A reload still pending would ask for the same list again, since this one already takes in
    // the latest inputs.
    clearTimeout(this.scheduled);
    const source = this.manager.createDataSource(this.search.applied());
    const { text } = this.search;
    // Equal text means the same list again, as after a refresh, and the scroll position is kept.
    // Going from no search to "quay" changes the text, so the panel returns to the top.
    source.renews = text === this.listed;
    if (!source.renews) this.panel()?.scrollableContainer.scrollTo({ top: 0 });
    this.listed = text;
    this.dataSource.set(source);
  }

  /** Whoever counts does so again, after a failure or a change. */
  protected tellSource(): void {
    const source = this.dataSource()!;
    // Untracked, so that signals read by a listener do not become dependencies of the effect and
    // make it run again.
    untracked(() => this.dataSourceChange.emit(source));
  }

  /** An empty field tells of its text when it is entered: that is no search, and nothing may replace what is typed. */
  protected onSearch(q: string | null): void {
    // With "quay" applied, an empty text clears the search; with nothing applied, it is ignored.
    if (q || this.search.applied().q) this.userChange({ q });
  }

  protected onSort(sort: Sort | null | undefined): void {
    this.userChange({ sort });
  }

  protected onFilters(filters: FilterValues): void {
    this.userChange({ filters });
    // Sent at once, ahead of the list, which still waits for the pause.
    this.filterChange.emit(filters);
  }

  /**
   * Emits undefined when the config is plain true, emits a single option without asking, and opens
   * a modal for several. No options, or a modal closed without a choice, emit nothing.
   */
  protected async add(): Promise<void> {
    const config = this.manager.addActionConfig;
    if (config === true) return this.addItem.emit(undefined);
    const { label = '', options = [] } = config ?? {};
    const [only] = options;
    if (!only) return;
    const picked = options.length > 1 ? await this.modals.openMedium(OptionsModal, { label, options }) : only;
    if (picked) this.addItem.emit(picked.identifier);
  }

  protected get canDownload(): boolean {
    return !!this.manager.downloadConfig && !this.device.isAndroid() && !this.device.isIosMobile();
  }

  protected async download(): Promise<void> {
    // A double click is faster than the button.
    if (this.isDownloading()) return;
    // Taken off its object, getUrl is called without a this, so an implementation must not rely on
    // one.
    const { name, getUrl } = this.manager.downloadConfig!;
    // Set before the first await, so that a second click finds it and returns.
    this.isDownloading.set(true);
    try {
      const url = await getUrl();
      // A missing or empty url ends the download without a file and without a message.
      if (url) saveFile(name, url);
    } catch (error) {
      console.error('Download failed: ', error);
      this.toasts.error(this.text(CommonTK.FeedbackFail));
    }
    // Reached after a failure too, since the catch does not rethrow; the download can then be
    // tried again.
    this.isDownloading.set(false);
  }

  private userChange(change: TableInputs): void {
    // Has to come first: the announcement below reads the applied inputs, which must already
    // contain this change.
    this.search.change(change);
    this.reloadSoon();
    this.manager.inputManager?.onChanges.next(this.search.applied());
  }

  private reloadSoon(): void {
    // Each change restarts the wait. With changes at 0 and 200 ms, the one reload comes at 550 ms.
    clearTimeout(this.scheduled);
    this.scheduled = setTimeout(() => this.reload(), pause);
  }

  /** What sticks below the bar has to know where it ends. */
  private followHead(): void {
    const observer = new ResizeObserver(([{ target }]) => this.headHeight.set(target.clientHeight));
    // The bar has no element before the first render, and reading the required query earlier would
    // throw.
    afterNextRender(() => observer.observe(this.head().nativeElement));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  private updateItem(change: ItemUpdate): void {
    // A change with a trackBy property is taken as the wrapped form; anything else is itself the
    // record and is matched by id.
    const { item, trackBy = 'id' } = 'trackBy' in change ? change : { item: change };
    const keyOf = (_: number, record: object) => (record as Record<string, unknown>)[trackBy];
    const index = this.table().indexOf(item, keyOf);
    // The record has no row here, being new or not yet loaded, and only the source can tell where
    // it belongs.
    if (index < 0) return this.reloadSoon();
    this.table().updateItem(index, item);
  }
}
