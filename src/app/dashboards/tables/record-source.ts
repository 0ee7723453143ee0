import { Query, RequestAnalyticsOrigin, RequestOptions, isAbortError } from '@sdk';
import { TableDataSource, TableLoadOptions } from '@library/filters-tables/table/table-data-source';
import type { TableInputs } from '@library/filters-tables/table/table-inputs';
import type { TableInputManager } from '@library/filters-tables/container/table-input-manager';

/** The submissions of a bucket, the users or the companies, as the platform lists them. */
export interface RecordList<Item> {
  query(query: Query, options?: RequestOptions): Promise<Item[]>;
  count?(query: Query, options?: RequestOptions): Promise<number | undefined>;
  getDownloadUrl?(query: Query): string;
}

export interface RecordSourceOptions {
  /** Tells the platform which list asks. */
  tableIdentifier: string;
  manager: TableInputManager;
  inputs: TableInputs;
  isCounted?: boolean;
}

/** Pages of what the platform lists, for one search. */
export class RecordSource<Item> extends TableDataSource<Item> {
  override readonly filtered: boolean;
  override readonly sorted: boolean;
  private total?: Promise<number | undefined>;

  constructor(
    private readonly records: RecordList<Item>,
    private readonly options: RecordSourceOptions,
  ) {
    super();
    const { q, sort, filters } = options.inputs;
    this.filtered = !!q?.trim() || Object.keys(filters ?? {}).length > 0;
    this.sorted = !!sort;
    // Beside the first page.
    void this.count;
  }

  /** Asked for once, and again after a failure or a change. */
  override get count(): Promise<number | undefined> {
    return this.options.isCounted ? (this.total ??= this.askCount()) : Promise.resolve(undefined);
  }

  override forgetCount(): void {
    this.total = undefined;
  }

  buildQuery({ limit, offset }: Partial<TableLoadOptions> = {}): Query {
    return this.options.manager.createQuery(this.options.inputs).limit(limit, offset);
  }

  async load(options: TableLoadOptions): Promise<void> {
    const { requestOptions } = this;
    try {
      this.stream.next({ data: await this.records.query(this.buildQuery(options), requestOptions) });
    } catch (error) {
      // Nobody waits for an answer that was called off.
      if (!isAbortError(error)) this.stream.next({ error });
    }
  }

  override getDownloadUrl(options?: Partial<TableLoadOptions>): Promise<string | undefined> {
    return Promise.resolve(this.records.getDownloadUrl?.(this.buildQuery(options)));
  }

  /** A count that fails is no count: the list itself may be there. */
  private async askCount(): Promise<number | undefined> {
    try {
      return await this.records.count?.(this.buildQuery(), this.requestOptions);
    } catch (error) {
      console.warn('RecordSource.count', error);
      this.total = undefined;
      return undefined;
    }
  }

  private get requestOptions(): RequestOptions {
    const analytics = { origin: RequestAnalyticsOrigin.Table, id: this.options.tableIdentifier };
    return { signal: this.loadController?.signal, analytics };
  }
}
