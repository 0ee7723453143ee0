import { isAbortError } from '../errors/ensure-error';
import type { NamedLockManager } from './named-lock-manager';

/**
 * Safari takes all locks from a page that is left, also from one that it keeps in memory and shows again. What the
 * page had begun goes on then, and alone tells the outcome; what still waited for the lock waits anew.
 */
export class WebLockManager implements NamedLockManager {
  async request<T>(name: string, body: () => Promise<T>): Promise<T> {
    let work: Promise<T> | undefined;
    try {
      return await navigator.locks.request(name, () => (work = body()));
    } catch (error) {
      if (work) return work;
      if (isAbortError(error)) return this.request(name, body);
      throw error;
    }
  }
}
