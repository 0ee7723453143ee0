import { signal } from '@angular/core';
import { KnRequestError, ensureKnRequestError, judgeFailure } from '@sdk';
import { Subscription } from 'rxjs';
import { TableDataSource, TableDataSourceResult, TableLoadOptions } from './table-data-source';

export interface PageSettings {
  pageSize: number;
  exhaustAhead: boolean;
}

interface Recipient<Item> {
  /** The first records of a source take the place of what was there. */
  receive(records: readonly Item[], isFirst: boolean): void;
  /** For known records that have come once more. */
  renew(records: readonly Item[]): void;
  /** Others have changed how many there are. */
  recount(): void;
}

/** In place of a revision: the record may have left the list, unless the source delivers it again. */
const changedHere = Symbol('changed here');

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
  /** By their ids, in which revision the source has delivered them. */
  private readonly known = new Map<unknown, unknown>();
  /** Where the list goes on, as far as records have neither come nor gone. */
  private place = 0;
  private asked: TableLoadOptions = { offset: 0, limit: 0 };
  /** Newer than the answer that is on its way. */
  private readonly changed = new Map<unknown, Item>();
  /** Of a list that is renewed as many records as were there take their place at once. */
  private expected = 0;
  private gathered: readonly Item[] = [];

  constructor(
    private readonly settings: () => PageSettings,
    private readonly recipient: Recipient<Item>,
  ) {}

  attach(source: TableDataSource<Item> | undefined): void {
    this.results?.unsubscribe();
    this.source?.disconnect();
    this.source = source;
    this.expected = source?.renews ? Math.max(this.expected, this.place) : 0;
    this.place = 0;
    this.known.clear();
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
    if (!this.source) return console.warn('Table: Requested load without a datasource, skipped');
    if (this.exhausted()) return console.warn('Table: All records loaded');
    if (this.loading()) return console.warn('Table: loading in progress, skipped');
    // The last record once more: it tells whether the list has moved meanwhile.
    this.ask(this.place - Math.min(this.known.size, this.place, 1));
  }

  /** For a record that was changed here. */
  noteChange(record: Item): void {
    this.changed.set(idOf(record), record);
    if (this.isKnown(record)) this.known.set(idOf(record), changedHere);
    this.gathered = this.gathered.map((one) => (idOf(one) === idOf(record) ? record : one));
  }

  private ask(offset: number): void {
    const source = this.source!;
    this.error.set(undefined);
    // A stream that has failed answers nobody any more.
    if (!this.results || this.results.closed) this.results = this.listen(source);
    if (this.results.closed) return;
    this.loading.set(true);
    source.loadController = new AbortController();
    this.changed.clear();
    const { pageSize, exhaustAhead } = this.settings();
    const limit = pageSize > 0 ? pageSize + Number(exhaustAhead) + (this.place - offset) : pageSize;
    this.asked = { offset, limit };
    source.load(this.asked);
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
    const { offset, limit } = this.asked;
    const { exhaustAhead } = this.settings();
    // Others have left the list, and those that follow have moved up: some of them stand among the known ones.
    if (offset && this.known.size && !this.isUnchanged(data[0])) {
      this.recipient.recount();
      return this.ask(Math.max(0, offset - limit));
    }
    const isLast = limit < 0 || data.length < limit;
    const records = exhaustAhead && !isLast ? data.slice(0, -1) : data;
    const others = records.filter((record) => !this.isKnown(record));
    this.recipient.renew(records.filter((record) => this.isKnown(record) && !this.changed.has(idOf(record))));
    for (const record of records)
      if (idOf(record) !== undefined) this.known.set(idOf(record), revisionOf(record));
    this.place = offset + records.length;
    this.gathered = [...this.gathered, ...others.map((record) => this.changed.get(idOf(record)) ?? record)];
    const isEnough = this.isRenewing() ? this.place >= this.expected : others.length > 0;
    const isWhole = isLast && (!offset || this.isLikeKnown());
    this.exhausted.set(isWhole);
    if (isEnough || isLast) this.pass();
    if (isLast && offset) this.recipient.recount();
    // Nobody scrolls for what has its place among the records that are there.
    if (isLast && !isWhole) this.ask(0);
    else if (!isWhole && !isEnough) this.load();
  }

  /**
   * What others change while a list is read may have moved to where it had been read already. Then the end of the list
   * is at another number than that of the known records, and only all of it at once tells what is missing.
   */
  private isLikeKnown(): boolean {
    const listed = [...this.known.values()].filter((revision) => revision !== changedHere);
    return !this.known.size || listed.length === this.place;
  }

  /** It stands where it was delivered, after the same ones; another revision may have moved. */
  private isUnchanged(record: Item | undefined): boolean {
    return this.isKnown(record) && this.known.get(idOf(record)) === revisionOf(record);
  }

  private isKnown(record: Item | undefined): boolean {
    return this.known.has(record && idOf(record));
  }

  private pass(): void {
    const { gathered } = this;
    const isFirst = this.isRenewing();
    this.gathered = [];
    this.expected = 0;
    this.isRenewing.set(false);
    this.recipient.receive(gathered, isFirst);
  }
}

/** Nothing for a record that no platform knows. */
export const idOf = (record: unknown): unknown => (record as { id?: unknown }).id;

/** Where the platform names none, a record counts as unchanged. */
export const revisionOf = (record: unknown): unknown => (record as { _rev?: unknown })._rev;
