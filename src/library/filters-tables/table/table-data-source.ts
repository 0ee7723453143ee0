import { Observable, Subject } from 'rxjs';

export interface TableLoadOptions {
  offset: number;
  /** Negative for all records. */
  limit: number;
}

export type TableDataSourceResult<Item> = { data: readonly Item[] } | { error: unknown };

/** Delivers the records of one search, sort and choice of filters. Whoever changes one of them makes a new source. */
export abstract class TableDataSource<Item = unknown> {
  readonly stream = new Subject<TableDataSourceResult<Item>>();
  /** Ends the request for the page that is being loaded. */
  loadController?: AbortController;
  /** The user chose the order. */
  sorted = false;
  /** The user searched or set a filter. */
  filtered = false;
  /** The same list anew: whoever reads it keeps the place. */
  renews = false;

  get count(): Promise<number | undefined> {
    return Promise.resolve(undefined);
  }

  /** A record has changed: whoever asks for the count again gets a new one. */
  forgetCount(): void {
    // Only some sources count.
  }

  connect(): Observable<TableDataSourceResult<Item>> {
    return this.stream;
  }

  disconnect(): void {
    this.loadController?.abort();
  }

  /** Answers with one result on the stream. */
  abstract load(options: TableLoadOptions): unknown;

  getDownloadUrl(_options?: object): Promise<string | undefined> {
    return Promise.resolve(undefined);
  }

  abortDownload(): void {
    // Only some sources have downloads.
  }
}
