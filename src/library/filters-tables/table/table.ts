/*
 * Joins the parts of a table: a source goes to the pages, which ask it for records, and what
 * arrives is turned into rows for the layouts to draw. The table passes itself to the pages, and
 * records come in through its own methods, either as new rows or as newer versions of shown ones.
 * Selection and order live in child components, so they can be reached only once the view exists.
 * A changed record passes through one method that keeps selection, rows and pages in step. Choices
 * of columns and order are announced in full, but stored one by one.
 */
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
import { RecordPages, idOf, revisionOf } from './record-pages';
import { RowBuilder } from './row-builder';
import { SelectMaster, TableSelectionChange } from './selection/select-master';
import { ShownRows } from './shown-rows';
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

/**
 * Stands in only where the settings give no page size at all: 0 or -1 are passed on as they are.
 */
export const defaultPageSize = 10;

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
  /** For whoever counts the records: how many there are may be known now, or be another number. */
  readonly recounted = output<void>();

  private readonly builder = inject(RowBuilder);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();
  /**
   * Optional: without a provider nothing is stored, but changes are still announced.
   */
  private readonly preferences = inject(TablePreferencesProvider, { optional: true });

  private readonly selectMaster = viewChild.required<SelectMaster<Item>>(SelectMaster);
  private readonly order = viewChild.required(SortMaster);
  private readonly cells = contentChildren<CellFor<Item>>(CellFor, { descendants: true });
  /** Read once: each cell drawn from one of them would have all of them looked for again. */
  private templates = new Map<string, TemplateRef<CellContext<Item>>>();

  /**
   * The settings are passed as a function because a required input throws if it is read during
   * construction, and so that a later change of them counts too.
   */
  private readonly pages = new RecordPages<Item>(
    () => ({
      pageSize: this.config().pageSize ?? defaultPageSize,
      exhaustAhead: !!this.config().exhaustAhead,
    }),
    this,
  );
  private readonly shown = new ShownRows<Item>((context) =>
    this.builder.build(context, this.config(), this.templates),
  );
  protected readonly records = this.shown.records;

  /** The rows are those of another search, until the first of the new one are there. */
  protected readonly isOutdated = computed(
    () => this.records().length > 0 && this.pages.isRenewing() && this.pages.loading(),
  );
  /** The rows are there, but could not be renewed: their end may be far away. */
  protected readonly isKept = computed(
    () => this.records().length > 0 && this.pages.isRenewing() && !!this.pages.error(),
  );

  /**
   * Worked out anew when the settings change, which drops what was set by hand but reads the
   * stored choice again. The provider is called untracked, so that signals it may read do not undo
   * the user's columns.
   */
  readonly columns = linkedSignal(() => {
    const { id, columns } = this.config();
    const stored = id && untracked(() => this.preferences?.loadTablePreferences(id));
    return withVisibility(columns, (stored && stored.columns) || []);
  });
  readonly layout = watchLayout();
  private readonly canScroll = watchScrollBar(this.records, this.layout);

  /**
   * Reads the selection through a required view child, so it must not be asked for before the view
   * exists.
   */
  private readonly currentStatus = computed((): TableStatus<Item> => {
    const { pages } = this;
    const { filtered = false, sorted = false } = this.datasource() ?? {};
    return {
      loading: pages.loading(),
      error: pages.error(),
      selected: this.select.selected(),
      filtered,
      sorted,
      empty: !this.records().length,
      exhausted: pages.exhausted(),
    };
  });

  constructor() {
    keepPlace(this.layout);
    // Only a change of the source may run this again. Were the signals read while attaching
    // tracked as well, loading could restart itself.
    effect(() => {
      const source = this.datasource();
      untracked(() => this.pages.attach(source ?? undefined));
    });
    inject(DestroyRef).onDestroy(() => this.pages.end());
  }

  ngAfterContentInit(): void {
    // If two templates name the same column, the later one wins. Templates that appear after this
    // moment are not taken up.
    this.templates = new Map(this.cells().map(({ column, template }) => [column(), template]));
  }

  get rows(): readonly TableRow<Item>[] {
    return this.shown.all();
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

  /**
   * True also without rows, so a toggle of all then asks for collapsed cards and finds none to
   * change.
   */
  get cardsExpanded(): boolean {
    return this.rows.every(({ context }) => context.expanded);
  }

  readonly templateOf = (column: string) => this.templates.get(column);

  load(): void {
    this.pages.load();
  }

  retry(): void {
    this.load();
    this.recount();
  }

  /**
   * The first records of a list replace the rows and end the selection, even if the same ones come
   * again. Later ones go behind those that are there.
   */
  receive(records: readonly Item[], isFirst: boolean): void {
    if (isFirst) {
      this.select.deselectAll();
      this.shown.clear();
    }
    this.shown.add(records);
  }

  /** Follows what others have made of records that it shows. */
  renew(records: readonly Item[]): void {
    const shown = this.records();
    // Finds the row of a record by its id. With ids 1, 2 and 3 shown, an incoming 3 with another
    // revision replaces the row at index 2, while an unknown 4 is passed over.
    const indices = new Map(shown.map((record, index) => [idOf(record), index]));
    const changed = records.filter((record) => {
      const index = indices.get(idOf(record));
      // Compared with undefined, since index 0 is a valid place.
      return index !== undefined && revisionOf(shown[index]) !== revisionOf(record);
    });
    for (const record of changed) this.replace(this.rows[indices.get(idOf(record))!], record);
    // Once for all changes together, and not at all if every revision is known already.
    if (changed.length) this.recount();
  }

  /**
   * The source forgets its number first, so that a listener who asks for it at once is not given
   * the old one.
   */
  recount(): void {
    this.datasource()?.forgetCount();
    this.recounted.emit();
  }

  /**
   * Both records are tracked with the same index, so the function has to tell them apart by the
   * record: one that returned the index would match the first row. Gives -1 if there is no match.
   */
  indexOf(record: Item, trackBy?: (index: number, record: Item) => unknown): number {
    return this.records().findIndex((one, index) =>
      trackBy ? trackBy(index, one) === trackBy(index, record) : one === record,
    );
  }

  getRow(index: number): TableRow<Item> | undefined {
    return this.rows[index];
  }

  /** Whether there is such a row. */
  updateItem(index: number, record: Item): boolean {
    const row = this.getRow(index);
    if (!row) return false;
    this.replace(row, record);
    this.recount();
    return true;
  }

  addItem(record: Item): void {
    this.shown.add([record], { stale: true });
  }

  /** For a record that is gone for good. */
  removeItem(index: number): void {
    const gone = this.getRow(index);
    if (!gone) return;
    // Deselected while its row is still there, so that the selection does not keep a record nobody
    // can see or untick.
    this.select.deselect([gone.context.$implicit]);
    this.shown.remove(index);
  }

  onRowAction(record: Item): void {
    this.config().row?.action?.(record);
  }

  updateVisibleColumns(visibility: readonly ColumnVisibility[]): void {
    this.columns.update((columns) => withVisibility(columns, visibility));
    // Read back after the update, because a choice that would hide every column is not carried
    // out. What is announced and stored is the result, not the wish.
    const columns = toVisibility(this.columns());
    this.visibleColumnsChange.emit(columns);
    const sorted = this.sort()?.name;
    // Nobody would see by what the table is sorted.
    if (visibility.some(({ name, visible }) => name === sorted && !visible)) this.sortMaster.reset();
    this.savePreferences({ columns });
  }

  resetPreferences(): void {
    this.updateVisibleColumns(toVisibility(this.config().columns));
    this.sortMaster.reset();
    const { id } = this.config();
    // Has to come last: both steps before it save preferences of their own, which this takes away
    // again.
    if (id) this.preferences?.saveTablePreferences(id);
  }

  /**
   * Without a row it is for all of them: if even one is collapsed, all are expanded, and only when
   * all are expanded are they collapsed.
   */
  toggleCardExpanded(context?: TableRowContext<Item>): void {
    const expanded = !(context ? context.expanded : this.cardsExpanded);
    this.shown.change(({ $implicit }) => !context || $implicit === context.$implicit, { expanded });
  }

  protected onSort(sort: Sort | null): void {
    this.sort.set(sort);
    // Who sorts as the screen does goes on doing so when that changes.
    const isOwn = sort && !Sort.same(sort, this.defaultSort());
    // Undefined is passed on purpose, as it takes back an order stored earlier. With "-load" as
    // default, "name" is stored, and going back to "-load" clears it.
    this.savePreferences({ sort: isOwn ? { name: sort.name, direction: sort.direction } : undefined });
  }

  protected onSelection({ added, removed }: TableSelectionChange<Item>): void {
    const [selected, deselected] = [new Set(added), new Set(removed)];
    this.shown.change(({ $implicit }) => selected.has($implicit), { selected: true });
    this.shown.change(({ $implicit }) => deselected.has($implicit), { selected: false });
    // Told last, so that whoever listens finds the rows already marked.
    this.selectionChange.emit();
  }

  protected tellLimit(): void {
    void this.modals.openAlert({
      title: this.text(CommonTK.FeedbackModalAlertTitle),
      message: this.text(CommonTK.TableFeedbackMaxiumSelections),
    });
  }

  private replace(row: TableRow<Item>, record: Item): void {
    // Must come before the row is renewed: it finds the selected record by the old one, which the
    // row holds only until then.
    this.select.updateSelectItem(row.context.$implicit, record);
    this.shown.renew(row, record);
    // Keeps an answer that is still on its way from putting an older version over this one.
    this.pages.noteChange(record);
  }

  private savePreferences(change: TablePreferences): void {
    const { name, direction } = this.sort() ?? {};
    this.userPreferencesChange.emit({
      sort: name ? { name, direction } : undefined,
      columns: toVisibility(this.columns()),
    });
    // Passes only the part that changed, so the stored order survives a change of columns and the
    // other way round. The event above carries both.
    changeTablePreferences(this.preferences, this.config().id, change);
  }
}

/** A choice that would leave no column is none. */
function withVisibility<Item>(
  columns: readonly TableColumn<Item>[],
  visibility: readonly ColumnVisibility[],
): readonly TableColumn<Item>[] {
  // Works on copies, so the columns of the settings keep their own visibility for a reset. Columns
  // that the choice does not name stay as they are.
  const changed = columns.map((column) => {
    const chosen = visibility.find(({ name }) => name === column.name);
    return chosen ? { ...column, hidden: !chosen.visible } : column;
  });
  return changed.every(({ hidden }) => hidden) ? columns : changed;
}

/**
 * A column that says nothing about being hidden counts as visible.
 */
const toVisibility = (columns: readonly TableColumn<never>[]): ColumnVisibility[] =>
  columns.map(({ name, hidden }) => ({ name, visible: !hidden }));
