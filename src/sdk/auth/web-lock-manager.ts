import type { NamedLockManager } from './named-lock-manager';

export class WebLockManager implements NamedLockManager {
  request<T>(name: string, body: () => Promise<T>): Promise<T> {
    return navigator.locks.request<Promise<T>>(name, body);
  }
}
