import { signal } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';
import { AnswerRule } from '@sdk';

export type ValueStore = Pick<StorageService, 'load' | 'loadShared' | 'outlivesPage' | 'store'>;

/** A value that outlives the application on the device, and that templates can follow. */
export class StoredValue<T> {
  private readonly current;

  constructor(
    private readonly storage: ValueStore,
    private readonly key: string,
    /** Whatever else has come to stand there counts as nothing, so that nobody is shut out for good. */
    private readonly isValid: AnswerRule,
  ) {
    this.current = signal(this.check(storage.load(key)));
  }

  /** What the device holds now: another tab may have written it. */
  get shared(): T | null {
    return this.check(this.storage.loadShared(this.key));
  }

  get value(): T | null {
    return this.current();
  }
  set value(value: T | null | undefined) {
    this.storage.store(this.key, value ?? null);
    this.current.set(value ?? null);
  }

  /** Whether the next start will find it, too. */
  get isKept(): boolean {
    return this.storage.outlivesPage(this.key);
  }

  private check(stored: unknown): T | null {
    return this.isValid(stored) ? (stored as T) : null;
  }
}
