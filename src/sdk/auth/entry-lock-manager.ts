import type { NamedLockManager } from './named-lock-manager';

/** How often a tab waits for a holder before it takes the holder for dead. */
const patience = 5;

const randomWait = () => new Promise((resolve) => setTimeout(resolve, Math.floor(2000 * Math.random())));

/**
 * A lock is an entry in a store that the tabs share: who reads its own value back holds it.
 * Best effort, for browsers without locks of their own.
 */
export abstract class EntryLockManager implements NamedLockManager {
  protected abstract newValue(): string;
  protected abstract read(name: string): Promise<string | null>;
  protected abstract write(name: string, value: string | null): Promise<void>;

  async request<T>(name: string, body: () => Promise<T>): Promise<T> {
    const value = this.newValue();
    await this.acquire(name, value);
    try {
      return await body();
    } finally {
      await this.release(name, value);
    }
  }

  private async acquire(name: string, value: string): Promise<void> {
    for (let waits = 0; ; waits++) {
      // Who loses a take-over to another tab waits as long again for that one.
      const takeOver = waits % (patience + 1) === patience;
      if (takeOver || !(await this.read(name))) {
        await this.write(name, value);
        if ((await this.read(name)) === value) return;
      }
      await randomWait();
    }
  }

  private async release(name: string, value: string): Promise<void> {
    for (let waits = 0; waits < patience; waits++) {
      const holder = await this.read(name);
      if (!holder) return;
      if (holder === value) break;
      await randomWait();
    }
    await this.write(name, null);
  }
}
