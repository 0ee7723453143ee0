/*
 * Picks the browser's own locks where `navigator` offers them, and entries in local storage
 * elsewhere.
 */
import { LocalStorageLockManager } from './local-storage-lock-manager';
import type { NamedLockManager } from './named-lock-manager';
import { WebLockManager } from './web-lock-manager';

export function lockManagerFactory(): NamedLockManager {
  return 'locks' in navigator ? new WebLockManager() : new LocalStorageLockManager();
}
