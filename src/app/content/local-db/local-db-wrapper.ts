import { ErrorService } from '@app/core/errors/error-service';
import { PageLife } from '@library/foundation/device/page-life';
import { isAbortError } from '@sdk';
import { IDBPDatabase, IDBPTransaction } from 'idb';
import { Observable, take } from 'rxjs';

type Query = IDBValidKey | IDBKeyRange | null;
export type Transaction = IDBPTransaction<unknown, string[], 'readwrite'>;

interface TransactionOptions {
  mode?: IDBTransactionMode;
  durability?: IDBTransactionDurability;
}

interface Cursor {
  readonly key: IDBValidKey;
  readonly primaryKey: IDBValidKey;
  continue(): Promise<this | null>;
}

interface ValueCursor extends Cursor {
  readonly value: unknown;
}

/** One database of the device. What an operation has written is on the disk when its promise resolves. */
export class LocalDbWrapper {
  private connection?: Promise<IDBPDatabase>;

  constructor(
    private readonly errors: ErrorService,
    /** Opens the database when it is needed, also anew after the system or the browser has closed it. */
    private readonly open?: () => Promise<IDBPDatabase>,
  ) {}

  /** A connection that is replaced closes as soon as what runs on it has ended. */
  get db(): Promise<IDBPDatabase> | undefined {
    return this.connection;
  }
  set db(db: Promise<IDBPDatabase> | undefined) {
    if (db === this.connection) return;
    this.connection?.then(
      (database) => database.close(),
      () => undefined,
    );
    this.connection = db;
    // Nobody can use a connection that failed, or that has to make way for a newer version.
    const leave = () => {
      if (this.connection === db) this.db = undefined;
    };
    db?.then((database) => {
      database.addEventListener('versionchange', leave);
      database.addEventListener('close', leave);
      // A page that is kept in memory would keep its locks on the database too.
      PageLife.left.pipe(take(1)).subscribe(leave);
    }, leave);
  }

  get<T>(store: string, key: IDBValidKey, index?: string): Promise<T | undefined> {
    return this.tx(store, (transaction) => sourceOf(transaction, store, index).get(key));
  }

  /** Gives the key, which the store may make itself. */
  put(store: string, value: unknown, key?: IDBValidKey): Promise<IDBValidKey> {
    return this.tx(store, (transaction) => transaction.objectStore(store).put(value, key), 'readwrite');
  }

  /** A list names several records. */
  async delete(store: string, keys: IDBValidKey): Promise<void> {
    const list: IDBValidKey[] = Array.isArray(keys) ? keys : [keys];
    if (!list.length) return;
    const work = (transaction: Transaction) =>
      Promise.all(list.map((key) => transaction.objectStore(store).delete(key)));
    await this.tx(store, work, 'readwrite');
  }

  clear(store: string): Promise<void> {
    return this.tx(store, (transaction) => transaction.objectStore(store).clear(), 'readwrite');
  }

  count(store: string, query?: Query, index?: string): Promise<number> {
    return this.tx(store, (transaction) => sourceOf(transaction, store, index).count(query));
  }

  /** Through an index these are the index's keys. */
  getKeys<Key extends IDBValidKey>(
    store: string,
    query?: Query,
    index?: string,
    direction?: IDBCursorDirection,
  ): Observable<Key> {
    return this.cursorTx(
      store,
      (transaction) => sourceOf(transaction, store, index).openKeyCursor(query, direction),
      ({ key }) => key as Key,
    );
  }

  getValues<T>(store: string, query?: Query, index?: string, direction?: IDBCursorDirection): Observable<T> {
    return this.cursorTx(
      store,
      (transaction) => sourceOf(transaction, store, index).openCursor(query, direction),
      ({ value }: ValueCursor) => value as T,
    );
  }

  /** The keys are the records' own, also through an index. */
  getAll<T>(
    store: string,
    query?: Query,
    index?: string,
    direction?: IDBCursorDirection,
  ): Observable<{ key: IDBValidKey; value: T }> {
    return this.cursorTx(
      store,
      (transaction) => sourceOf(transaction, store, index).openCursor(query, direction),
      ({ primaryKey, value }: ValueCursor) => ({ key: primaryKey, value: value as T }),
    );
  }

  /** Stores every item or none. */
  async putAll<T>(
    store: string,
    items: readonly T[],
    keyOf?: (item: T) => IDBValidKey,
    valueOf: (item: T) => unknown = (item) => item,
  ): Promise<void> {
    await this.tx(
      store,
      (transaction) => {
        const target = transaction.objectStore(store);
        return Promise.all(items.map(async (item) => target.put(valueOf(item), keyOf?.(item))));
      },
      'readwrite',
    );
  }

  /**
   * Runs the work in one transaction over the stores. When the work fails, nothing of it stays. What is written
   * "relaxed" may be lost with the device's power, and takes less time.
   */
  async tx<T>(
    stores: string | string[],
    work: (transaction: Transaction) => Promise<T>,
    mode: IDBTransactionMode = 'readonly',
    durability: IDBTransactionDurability = 'strict',
  ): Promise<T> {
    return this.run([stores].flat(), { mode, durability }, work);
  }

  /** Reads what `map` takes from each record; whoever unsubscribes ends the reading. */
  cursorTx<C extends Cursor, T>(
    store: string,
    openCursor: (transaction: Transaction) => Promise<C | null>,
    map: (cursor: C) => T,
  ): Observable<T> {
    const connection = this.connect();
    return new Observable((subscriber) => {
      let told = 0;
      const read = async (transaction: Transaction) => {
        subscriber.add(() => abort(transaction));
        let index = 0;
        for (let cursor = await openCursor(transaction); cursor; cursor = await cursor.continue()) {
          if (index++ < told) continue;
          told++;
          subscriber.next(map(cursor));
        }
      };
      this.run([store], {}, read, connection).then(
        () => subscriber.complete(),
        (error) => subscriber.error(error),
      );
    });
  }

  /**
   * A page that is left may be kept in memory, and would hold up every other window with what it has begun. That is
   * done anew when the page comes back.
   */
  private async run<T>(
    stores: string[],
    options: TransactionOptions,
    work: (transaction: Transaction) => Promise<T>,
    connection = this.connect(),
  ): Promise<T> {
    const transaction = await this.begin(stores, options, connection);
    let isCutOff = false;
    const leaving = PageLife.left.subscribe(() => (isCutOff = abort(transaction)));
    try {
      const [result] = await Promise.all([(async () => work(transaction))(), transaction.done]);
      return result;
    } catch (error) {
      abort(transaction);
      // What was under way when the disk ran full tells only that it was cut off.
      if (!isCutOff) throw toFailure(transaction.error ?? error);
    } finally {
      leaving.unsubscribe();
    }
    return this.run(stores, options, work);
  }

  private async begin(
    stores: string[],
    { mode, durability }: TransactionOptions,
    connection: Promise<IDBPDatabase>,
  ): Promise<Transaction> {
    const begin = (database: IDBPDatabase) =>
      database.transaction(stores, mode, { durability }) as Transaction;
    try {
      return begin(await connection);
    } catch (error) {
      if (!this.open || !isClosed(error)) throw error;
      if (this.connection === connection) this.db = undefined;
      return begin(await this.connect());
    }
  }

  private connect(): Promise<IDBPDatabase> {
    this.db ??= this.open && PageLife.untilHere().then(this.open);
    if (!this.connection) throw this.errors.createNotFoundError('offline DB');
    return this.connection;
  }
}

function sourceOf(transaction: Transaction, store: string, index?: string) {
  const source = transaction.objectStore(store);
  return index ? source.index(index) : source;
}

/** Phones close the databases of pages in the background, without a word. */
const isClosed = (error: unknown) => error instanceof DOMException && error.name === 'InvalidStateError';

/** False when it has ended already, or will by itself. */
function abort(transaction: Transaction): boolean {
  try {
    transaction.abort();
    return true;
  } catch {
    return false;
  }
}

/** The database's own aborts must not pass for something that the user has cancelled. */
function toFailure(error: unknown): unknown {
  return isAbortError(error) ? new Error('LocalDbWrapper - the database gave up', { cause: error }) : error;
}
