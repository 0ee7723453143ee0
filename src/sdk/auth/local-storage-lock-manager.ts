/*
 * Keeps each lock of `EntryLockManager` as a local storage entry under the lock's name, with a new
 * UUID for every request; no entry means free.
 */
import { generateUUID } from '../crypto/uuid';
import { EntryLockManager } from './entry-lock-manager';

export class LocalStorageLockManager extends EntryLockManager {
  protected newValue(): string {
    return generateUUID();
  }

  protected async read(name: string): Promise<string | null> {
    return localStorage.getItem(name);
  }

  protected async write(name: string, value: string | null): Promise<void> {
    if (value) localStorage.setItem(name, value);
    else localStorage.removeItem(name);
  }
}
