/*
 * Keeps the lock of `EntryLockManager` in IndexedDB, as one record under a fixed key that all tabs
 * of an origin share. Freeing it stores a null id and does not delete the record, which `read`
 * reports as nobody holding it.
 */
import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import { EntryLockManager } from './entry-lock-manager';

const store = 'IDBLockStore';
const key = 'id';

interface LockSchema extends DBSchema {
  [store]: { key: string; value: { id: string | null }; indexes: { id: string } };
}

/** Has one lock, whatever name is asked for. */
export class IDBLockManager extends EntryLockManager {
  private readonly value = String(Math.floor(1000 * Math.random()));
  private database?: Promise<IDBPDatabase<LockSchema>>;

  reset(): Promise<void> {
    return this.write(key, null);
  }

  protected newValue(): string {
    return this.value;
  }

  protected async read(): Promise<string | null> {
    return (await (await this.open()).get(store, key))?.id ?? null;
  }

  protected async write(_name: string, id: string | null): Promise<void> {
    await (await this.open()).put(store, { id }, key);
  }

  private open(): Promise<IDBPDatabase<LockSchema>> {
    // Keeping the promise, not the database, lets calls that overlap share one opening. `upgrade`
    // runs only for a browser without version 1, so another layout needs a higher number.
    return (this.database ??= openDB<LockSchema>('RefreshTokenLock', 1, {
      upgrade: (database) => database.createObjectStore(store).createIndex('id', 'id', { unique: true }),
    }));
  }
}
