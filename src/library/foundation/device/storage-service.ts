import { Service, inject } from '@angular/core';
import { StorageWrapper } from './storage-wrapper';

/** Keeps values on the device, as JSON or as plain text, and remembers what it has seen. */
@Service()
export class StorageService {
  private readonly storage = inject(StorageWrapper);
  private readonly seen = new Map<string, unknown>();

  store(key: string, value: unknown): void {
    this.write(key, value, JSON.stringify);
  }

  storeString(key: string, text: string | null | undefined): void {
    this.write(key, text, String);
  }

  load<T>(key: string): T | null {
    if (!this.seen.has(key)) {
      const value = this.read(key);
      if (!value) return null;
      this.seen.set(key, value.parsed);
    }
    return this.seen.get(key) as T | null;
  }

  /** Past what is remembered: another tab may have written it. */
  loadShared<T>(key: string): T | null {
    return (this.read(key)?.parsed ?? null) as T | null;
  }

  /** Whether the next start will find what was stored, for which a full device has no room. */
  outlivesPage(key: string): boolean {
    return !this.storage.isPassing?.(key);
  }

  loadString(key: string): string | null {
    if (!this.seen.has(key)) this.seen.set(key, this.storage.getItem(key));
    return this.seen.get(key) as string | null;
  }

  /** Forgets every key of the origin, also those that others wrote. */
  clear(): void {
    this.storage.clear();
    this.seen.clear();
  }

  private read(key: string): { parsed: unknown } | undefined {
    const text = this.storage.getItem(key);
    return text ? parse(key, text) : undefined;
  }

  private write(key: string, value: unknown, toText: (value: unknown) => string): void {
    this.seen.set(key, value ?? null);
    if (value === null || value === undefined) this.storage.removeItem(key);
    else this.storage.setItem(key, toText(value));
  }
}

/** A text that is no JSON counts as absent: failing on it would fail at every start. */
function parse(key: string, text: string): { parsed: unknown } | undefined {
  try {
    return { parsed: JSON.parse(text) };
  } catch (error) {
    console.warn(`StorageService.load: the value of ${key} is no JSON`, error);
    return undefined;
  }
}
