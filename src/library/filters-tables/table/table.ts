import {
  AfterContentInit,
  Component,
  DestroyRef,
  TemplateRef,
  computed,
  contentChildren,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Sort } from '@library/foundation/sort';
import { ModalService } from '@library/kit/modal/modal.service';
import { CellFor } from './cells/cell-for';
import { keepPlace } from './keep-place';
import { CardsLayout } from './layouts/cards-layout';
import { ListLayout } from './layouts/list-layout';
import { RowsLayout } from './layouts/rows-layout';
import { StatusArea } from './parts/status-area';
import { Toolbar } from './parts/toolbar';
import { RecordPages } from './record-pages';
import { RowBuilder } from './row-builder';
import { SelectMaster, TableSelectionChange } from './selection/select-master';
import { SortMaster } from './sort/sort-master';
import { TableColumn, TableConfig, TableRowContext } from './table-config';
import type { TableDataSource } from './table-data-source';
import {
  ColumnVisibility,
  TablePreferences,
  TablePreferencesProvider,
  changeTablePreferences,
} from './table-preferences';
import { CellContext, TableRef, TableStatus } from './table-ref';
import type { TableRow } from './table-row';
import { watchLayout } from './watch-layout';
import { watchScrollBar } from './watch-scroll-bar';

const defaultPageSize = 10;

/** Shows the records of a source as a table, a list or cards, page by page. */
@Component({
  selector: 'kn-table',
  imports: [CardsLayout, ListLayout, RowsLayout, SelectMaster, SortMaster, StatusArea, Toolbar],
  templateUrl: './table.html',
  styleUrl: './table.css',
  providers: [RowBuilder, { provide: TableRef, useExisting: Table }],
})
export class Table<Item extends object = object> implements TableRef<Item>, AfterContentInit {
  readonly config = input.required<TableConfig<Item>>();
  readonly datasource = input<TableDataSource<Item> | null>();
  readonly sort = model<Sort | null>();
  /** By what the list is sorted after "Reset to default". */
  readonly defaultSort = input<Sort | null>();

  readonly selectionChange = output<void>();
  readonly userPreferencesChange = output<TablePreferences>();
  readonly visibleColumnsChange = output<ColumnVisibility[]>();
  /** The user has asked once more for what could not be loaded. */
  readonly retried = output<void>();

  private readonly builder = inject(RowBuilder);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();
  private readonly preferences = inject(TablePreferencesProvider, { optional: true });

  private readonly selectMaster = viewChild.required<SelectMaster<Item>>(SelectMaster);
  private readonly order = viewChild.required(SortMaster);
  private readonly cells = contentChildren<CellFor<Item>>(CellFor, { descendants: true });
  /** Read once: each cell drawn from one of them would have all of them looked for again. */
  private templates = new Map<string, TemplateRef<CellContext<Item>>>();

  private readonly pages = new RecordPages<Item>(
    () => ({
      pageSize: this.config().pageSize ?? defaultPageSize,
      exhaustAhead: !!this.config().exhaustAhead,
    }),
    (records, isFirst) => this.receive(records, isFirst),
  );
  private readonly shown = signal<readonly TableRow<Item>[]>([]);
  private readonly ids = new Set<unknown>();
  protected readonly records = computed(() => this.shown().map(({ context }) => context.$implicit));

  /** The rows are those of another search, until the first of the new one are there. */
  protected readonly isOutdated = computed(
    () => this.records().length > 0 && this.pages.isRenewing() && this.pages.loading(),
  );
  /** The rows are there, but could not be renewed: their end may be far away. */
  protected readonly isKept = computed(
    () => this.records().length > 0 && this.pages.isRenewing() && !!this.pages.error(),
  );

  readonly columns = linkedSignal(() => {
    const { id, columns } = this.config();
    const stored = id && untracked(() => this.preferences?.loadTablePreferences(id));
    return withVisibility(columns, (stored && stored.columns) || []);
  });
  readonly layout = watchLayout();
  private readonly canScroll = watchScrollBar(this.records, this.layout);

  private readonly currentStatus = computed((): TableStatus<Item> => {
    const { pages } = this;
    const { filtered = false, sorted = false } = this.datasource() ?? {};
    return {
      loading: pages.loading(),
      error: pages.error(),
      selected: this.select.selected(),
      filtered,
      sorted,
      empty: !this.shown().length,
      exhausted: pages.exhausted(),
    };
  });

  constructor() {
    keepPlace(this.layout);
    effect(() => {
      const source = this.datasource();
      untracked(() => this.pages.attach(source ?? undefined));
    });
    inject(DestroyRef).onDestroy(() => this.pages.end());
  }

  ngAfterContentInit(): void {
    this.templates = new Map(this.cells().map(({ column, template }) => [column(), template]));
  }

  get rows(): readonly TableRow<Item>[] {
    return this.shown();
  }

  get status(): TableStatus<Item> {
    return this.currentStatus();
  }

  get select(): SelectMaster<Item> {
    return this.selectMaster();
  }

  get sortMaster(): SortMaster {
    return this.order();
  }

  get showLoad(): boolean {
    return !this.canScroll() && !this.pages.exhausted();
  }

  get cardsExpanded(): boolean {
    return this.shown().every(({ context }) => context.expanded);
  }

  readonly templateOf = (column: string) => this.templates.get(column);

  load(): void {
    this.pages.load();
  }

  retry(): void {
    this.load();
    this.retried.emit();
  }

  indexOf(record: Item, trackBy?: (index: number, record: Item) => unknown): number {
    return this.records().findIndex((one, index) =>
      trackBy ? trackBy(index, one) === trackBy(index, record) : one === record,
    );
  }

  getRow(index: number): TableRow<Item> | undefined {
    return this.shown()[index];
  }

  /** Whether there is such a row. */
  updateItem(index: number, record: Item): boolean {
    const row = this.getRow(index);
    if (!row) return false;
    this.select.updateSelectItem(row.context.$implicit, record);
    this.replace(index, this.build({ ...row.context, $implicit: record, stale: true }));
    return true;
  }

  addItem(record: Item): void {
    this.append([record], { stale: true });
  }

  /** For a record that is gone for good. */
  removeItem(index: number): void {
    const gone = this.getRow(index);
    if (!gone) return;
    this.select.deselect([gone.context.$implicit]);
    this.pages.forgetOne();
    const rows = this.shown().toSpliced(index, 1);
    this.shown.set(
      rows.map((row, index) => withContext(row, { index, first: !index, last: index === rows.length - 1 })),
    );
  }

  onRowAction(record: Item): void {
    this.config().row?.action?.(record);
  }

  updateVisibleColumns(visibility: readonly ColumnVisibility[]): void {
    this.columns.update((columns) => withVisibility(columns, visibility));
    const columns = toVisibility(this.columns());
    this.visibleColumnsChange.emit(columns);
    const sorted = this.sort()?.name;
    // Nobody would see by what the table is sorted.
    if (columns.some(({ name, visible }) => name === sorted && !visible)) this.sortMaster.reset();
    this.savePreferences({ columns });
  }

  resetPreferences(): void {
    this.updateVisibleColumns(toVisibility(this.config().columns));
    this.sortMaster.reset();
    const { id } = this.config();
    if (id) this.preferences?.saveTablePreferences(id);
  }

  toggleCardExpanded(context?: TableRowContext<Item>): void {
    const expanded = !(context ? context.expanded : this.cardsExpanded);
    this.change((row) => !context || row.context.$implicit === context.$implicit, { expanded });
  }

  protected onSort(sort: Sort | null): void {
    this.sort.set(sort);
    // Who sorts as the screen does goes on doing so when that changes.
    const isOwn = sort && !Sort.same(sort, this.defaultSort());
    this.savePreferences({ sort: isOwn ? { name: sort.name, direction: sort.direction } : undefined });
  }

  protected onSelection({ added, removed }: TableSelectionChange<Item>): void {
    const [selected, deselected] = [new Set(added), new Set(removed)];
    this.change(({ context }) => selected.has(context.$implicit), { selected: true });
    this.change(({ context }) => deselected.has(context.$implicit), { selected: false });
    this.selectionChange.emit();
  }

  protected tellLimit(): void {
    void this.modals.openAlert({
      title: this.text(CommonTK.FeedbackModalAlertTitle),
      message: this.text(CommonTK.TableFeedbackMaxiumSelections),
    });
  }

  private receive(records: readonly Item[], isFirst: boolean): void {
    if (isFirst) this.clear();
    this.append(records.filter((record) => this.isNew(record)));
  }

  private clear(): void {
    this.select.deselectAll();
    this.ids.clear();
    this.shown.set([]);
  }

  /** A record that others add pushes known ones onto the next page. */
  private isNew(record: Item): boolean {
    const { id } = record as { id?: unknown };
    if (id === undefined) return true;
    const isNew = !this.ids.has(id);
    this.ids.add(id);
    return isNew;
  }

  private append(records: readonly Item[], state: Partial<TableRowContext<Item>> = {}): void {
    if (!records.length) return;
    const before = this.shown();
    const added = records.map(($implicit, position) => {
      const index = before.length + position;
      const last = position === records.length - 1;
      const rest = { stale: false, selected: false, expanded: false, ...state };
      return this.build({ $implicit, index, first: index === 0, last, ...rest });
    });
    const former = before.at(-1);
    const others = former ? [...before.slice(0, -1), withContext(former, { last: false })] : [];
    this.shown.set([...others, ...added]);
  }

  private change(test: (row: TableRow<Item>) => boolean, change: Partial<TableRowContext<Item>>): void {
    this.shown.update((rows) => rows.map((row) => (test(row) ? withContext(row, change) : row)));
  }

  private replace(index: number, row: TableRow<Item>): void {
    this.shown.update((rows) => rows.with(index, row));
  }

  private build(context: TableRowContext<Item>): TableRow<Item> {
    return this.builder.build(context, this.config(), this.templates);
  }

  private savePreferences(change: TablePreferences): void {
    const { name, direction } = this.sort() ?? {};
    this.userPreferencesChange.emit({
      sort: name ? { name, direction } : undefined,
      columns: toVisibility(this.columns()),
    });
    changeTablePreferences(this.preferences, this.config().id, change);
  }
}

const withContext = <Item>(row: TableRow<Item>, change: Partial<TableRowContext<Item>>): TableRow<Item> => ({
  ...row,
  context: { ...row.context, ...change },
});

const withVisibility = <Item>(
  columns: readonly TableColumn<Item>[],
  visibility: readonly ColumnVisibility[],
): readonly TableColumn<Item>[] =>
  columns.map((column) => {
    const chosen = visibility.find(({ name }) => name === column.name);
    return chosen ? { ...column, hidden: !chosen.visible } : column;
  });

const toVisibility = (columns: readonly TableColumn<never>[]): ColumnVisibility[] =>
  columns.map(({ name, hidden }) => ({ name, visible: !hidden }));
