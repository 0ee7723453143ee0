/*
 * Base of the managers behind a table's screen. It takes the published page and an optional module
 * by injection, and turns them into columns, row links, filters, a download and data sources. Most
 * of this happens in field initialisers, which run in the order of their declaration and call the
 * overridable createColumns, createActions and createDownload. An override of these therefore runs
 * before the fields of its own class have values. createDataSource stores the inputs of the list,
 * and the download reads them later, when its file is asked for.
 */
import { inject } from '@angular/core';
import { Subject } from 'rxjs';
import type {
  AddActionConfig,
  ItemUpdate,
  TableContainerManager,
} from '@library/filters-tables/container/table-container-manager';
import { TableColumn, TableConfig, createTableConfig } from '@library/filters-tables/table/table-config';
import { TableInputManager } from '@library/filters-tables/container/table-input-manager';
import { FilterAstNodeAdapter } from '@library/filters-tables/filters/filter-ast-node-adapter';
import { FilterSerializer } from '@library/filters-tables/filters/filter-serializer';
import type { TableInputs } from '@library/filters-tables/table/table-inputs';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { isRecordCountEnabled } from '../tables/count-records';
import { TableItem, createListedRecords, noRecords } from '../tables/listed-records';
import { RecordSource } from '../tables/record-source';
import { createStaticFilter, nothing } from '../tables/static-filter';
import { TableColumnFactory } from '../tables/table-columns';
import { ModuleInfo, TablePageConfig } from '../tables/table-page-config';
import { createExport } from './export-table';

/** Everything that the screen of a published table does in its own way. Permissions are read once. */
export abstract class TableManager implements TableContainerManager<TableItem> {
  protected readonly page = inject(TablePageConfig);
  /**
   * null for a table that stands by itself; several decisions about links and adding depend on
   * this.
   */
  protected readonly module = inject(ModuleInfo, { optional: true });
  protected readonly table = this.page.table;
  protected readonly listed = createListedRecords(this.table);
  private readonly isCounted = isRecordCountEnabled(this.table);
  /** Those of the list on the screen, which an export repeats. */
  protected inputs: TableInputs = {};

  readonly title = this.table.title;
  readonly searchMinLength = 3;
  readonly showSearch = this.page.isSearchable;
  readonly help = this.table.help;
  readonly defaultSort = this.table.defaultSort;
  /**
   * Has to stand above inputManager and downloadConfig, which read it while they are initialised.
   * The value `nothing` is compared by identity: it means that no record is to be listed, so there
   * is no download either.
   */
  private readonly staticFilter = createStaticFilter(this.table, this.module);
  readonly inputManager = new TableInputManager(
    this.page.filterEntries,
    inject(HierarchyUnitLoader),
    inject(FilterSerializer),
    inject(FilterAstNodeAdapter),
    this.staticFilter,
  );
  readonly tableConfig: TableConfig<TableItem> = {
    ...createTableConfig(this.createColumns(), `table_${this.table.identifier}`),
    row: { link: (item) => (this.listed.mayRead(item) ? this.linkTo(item) : []) },
    ...this.createActions(),
    // A corrected record keeps its row, and the focus on it.
    trackByFn: (_, { id }) => id,
  };
  /**
   * Decided once, at construction. undefined means that no export is offered.
   */
  readonly downloadConfig = this.staticFilter === nothing ? undefined : this.createDownload();

  /**
   * Declared below tableConfig, so createActions may use these subjects in callbacks but not while
   * it runs.
   */
  readonly reload = new Subject<void>();
  readonly update = new Subject<TableInputs>();
  readonly updateItem = new Subject<ItemUpdate>();
  readonly seenItem = new Subject<TableItem>();

  /**
   * Remembers the inputs before it creates the source, so that a later export has the search and
   * filters of the latest list. Counting is asked for here and not for exports.
   */
  createDataSource(inputs: TableInputs): RecordSource<TableItem> {
    this.inputs = inputs;
    return this.createSource(inputs, this.isCounted);
  }

  /** Whether records can be added, and of which kinds. */
  get addActionConfig(): true | AddActionConfig | undefined {
    return undefined;
  }

  /** Starts a new record; with the choice that the user made where there are several kinds. */
  add?(option?: string): unknown;

  /**
   * For id '7' with a detail page, a module 'people' gives ['/', 'people', '7', { mode: 'detail'
   * }]. Without module and detail page it is ['7'], relative to the current address. The mode
   * becomes a matrix parameter, which createFindBelow reads.
   */
  protected linkTo({ id }: TableItem): unknown[] {
    const { detail } = this.table;
    const mode = detail ? [{ mode: 'detail' }] : [];
    return this.module ? ['/', this.module.identifier, id, ...mode] : [id, ...mode];
  }

  /**
   * Injects, so it can be called during construction only. A subclass passes fewer columns to
   * leave some out.
   */
  protected createColumns(columns = this.table.columns): TableColumn<TableItem>[] {
    const { sourceType } = this.table;
    return inject(TableColumnFactory).create({ sourceType, columns }, this.page.propertyDescriptors);
  }

  /** What can be done with rows, if anything. */
  protected createActions(): Pick<TableConfig<TableItem>, 'actions' | 'selectable'> {
    return {};
  }

  /**
   * The inputs are read inside the callback: at this moment they are still {}. No limit is passed,
   * so no warning about one can appear.
   */
  protected createDownload() {
    return createExport(this.table, this.table.title, () => this.createSource(this.inputs));
  }

  protected createSource(inputs: TableInputs, isCounted = false): RecordSource<TableItem> {
    const { inputManager: manager } = this;
    const records = this.staticFilter === nothing ? noRecords : this.listed.records;
    return new RecordSource(records, {
      tableIdentifier: this.table.identifier,
      manager,
      inputs,
      isCounted,
    });
  }
}
