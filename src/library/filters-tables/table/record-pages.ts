import { signal } from '@angular/core';
import { KnRequestError, ensureKnRequestError, judgeFailure } from '@sdk';
import { Subscription } from 'rxjs';
import { TableDataSource, TableDataSourceResult } from './table-data-source';

export interface PageSettings {
  pageSize: number;
  exhaustAhead: boolean;
}

/** Asks a source for its records, one page after the other. */
export class RecordPages<Item> {
  readonly loading = signal(false);
  readonly error = signal<KnRequestError | undefined>(undefined);
  /** No more pages follow. */
  readonly exhausted = signal(false);
  /** What was received belongs to a former source. */
  readonly isRenewing = signal(true);

  private source?: TableDataSource<Item>;
  private results?: Subscription;
  /** What the source has delivered, doubles included. */
  private delivered = 0;
  /** Whose change may have taken them out of the source: the pages behind them have moved up. */
  private readonly changed = new Set<unknown>();
  /** Of a list that is renewed as many records as were there take their place at once. */
  private expected = 0;
  private gathered: readonly Item[] = [];

  constructor(
    private readonly settings: () => PageSettings,
    /** The first records of a source take the place of what was there. */
    private readonly receive: (records: readonly Item[], isFirst: boolean) => void,
  ) {}

  attach(source: TableDataSource<Item> | undefined): void {
    this.results?.unsubscribe();
    this.source?.disconnect();
    this.source = source;
    this.expected = source?.renews ? Math.max(this.expected, this.delivered) : 0;
    this.delivered = 0;
    this.changed.clear();
    this.gathered = [];
    this.isRenewing.set(true);
    this.error.set(undefined);
    this.loading.set(false);
    this.exhausted.set(false);
    if (source) this.load();
  }

  /** The source may be shown elsewhere: its request runs on. */
  end(): void {
    this.results?.unsubscribe();
  }

  load(): void {
    const { source } = this;
    if (!source) return console.warn('Table: Requested load without a datasource, skipped');
    if (this.exhausted()) return console.warn('Table: All records loaded');
    if (this.loading()) return console.warn('Table: loading in progress, skipped');
    this.error.set(undefined);
    // A stream that has failed answers nobody any more.
    if (!this.results || this.results.closed) this.results = this.listen(source);
    if (this.results.closed) return;
    this.loading.set(true);
    source.loadController = new AbortController();
    const { pageSize, exhaustAhead } = this.settings();
    this.delivered = Math.max(0, this.delivered - this.changed.size);
    this.changed.clear();
    source.load({ offset: this.delivered, limit: pageSize > 0 && exhaustAhead ? pageSize + 1 : pageSize });
  }

  /** For a record that was changed or is gone. The next page begins earlier, and may repeat what is there. */
  noteChange(record: Item): void {
    this.changed.add((record as { id?: unknown }).id ?? record);
  }

  private listen(source: TableDataSource<Item>): Subscription {
    return source.connect().subscribe({
      next: (result) => {
        source.loadController = undefined;
        this.loading.set(false);
        this.take(result);
      },
      error: (failure) => {
        source.loadController = undefined;
        this.loading.set(false);
        console.error('Table: Data Source stream unexpected error', failure);
        this.error.set(ensureKnRequestError(failure));
      },
    });
  }

  private take(result: TableDataSourceResult<Item>): void {
    if ('data' in result) this.add(result.data);
    else if ('error' in result) {
      const error = ensureKnRequestError(result.error);
      console.error('Table: loading ERROR:', error.message);
      // What was there stays until it can be renewed, unless the user may see it no more.
      const isKept = this.source?.renews && judgeFailure(error) !== 'refused';
      if (this.isRenewing() && !isKept) this.pass();
      this.error.set(error);
    } else console.warn('Table: Data Source stream missing data and error values', result);
  }

  private add(data: readonly Item[]): void {
    const { pageSize, exhaustAhead } = this.settings();
    const isLast = pageSize < 0 || (exhaustAhead ? data.length <= pageSize : data.length < pageSize);
    const records = exhaustAhead && !isLast ? data.slice(0, pageSize) : data;
    this.exhausted.set(isLast);
    this.delivered += records.length;
    this.gathered = [...this.gathered, ...records];
    if (this.isRenewing() && this.delivered < this.expected && !isLast) this.load();
    else this.pass();
  }

  private pass(): void {
    const { gathered } = this;
    const isFirst = this.isRenewing();
    this.gathered = [];
    this.expected = 0;
    this.isRenewing.set(false);
    this.receive(gathered, isFirst);
  }
}
