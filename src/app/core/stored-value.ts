import { signal } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';

/** A value that outlives the application on the device, and that templates can follow. */
export class StoredValue<T> {
  private readonly current;

  constructor(
    private readonly storage: StorageService,
    private readonly key: string,
  ) {
    this.current = signal(storage.load<T>(key));
  }

  /** What the device holds now: another tab may have written it. */
  get shared(): T | null {
    return this.storage.loadShared(this.key);
  }

  get value(): T | null {
    return this.current();
  }
  set value(value: T | null | undefined) {
    this.storage.store(this.key, value);
    this.current.set(value ?? null);
  }
}
