/*
 * Keeps the table preferences of the signed-in user in the device's storage, as one record per
 * tenant, user and project. Reading and saving a table both go through that whole record, and its
 * content is checked on the way, because storage may hold anything.
 */
import { Service, inject } from '@angular/core';
import { isArrayOfType, isDictionary, isString } from '@sdk';
import { StorageService } from '@library/foundation/device/storage-service';
import type {
  TablePreferences,
  TablePreferencesProvider,
} from '@library/filters-tables/table/table-preferences';
import { PlatformConfig } from './config/platform-config';
import { Authentication } from './session/auth-service';

interface UserPreferences {
  tables: Record<string, unknown>;
}

/** What each user chose for the lists of each project, on this device. */
@Service()
export class UserPreferencesService implements TablePreferencesProvider {
  private readonly storage = inject(StorageService);
  private readonly config = inject(PlatformConfig);
  private readonly auth = inject(Authentication);

  /**
   * Computed at each access, so a change of user, tenant or project leads to another record at
   * once. Without a user the id reads `null`, but the accessors below never touch storage then.
   */
  get userKey(): string {
    const { tenant, projectId } = this.config;
    return `KnUserPreferences-${tenant}-${this.auth.userInfo?.id ?? null}-${projectId}`;
  }

  /** Null while nobody is signed in. Another tab may have changed them. */
  get userPreferences(): UserPreferences | null {
    return this.auth.userInfo ? this.storage.loadShared(this.userKey) : null;
  }
  set userPreferences(preferences: UserPreferences) {
    // Without a user the assignment is dropped silently.
    if (this.auth.userInfo) this.storage.store(this.userKey, preferences);
  }

  loadTablePreferences(tableId: string): TablePreferences | null {
    const preferences = this.tables[tableId];
    return isTablePreferences(preferences) ? preferences : null;
  }

  /**
   * Takes the table out of the record and puts it back only if preferences are given. With
   * `permits` and `cranes` stored, saving `permits` without any leaves `cranes` alone.
   */
  saveTablePreferences(tableId: string, preferences?: TablePreferences): void {
    const { [tableId]: _, ...others } = this.tables;
    this.userPreferences = { tables: { ...others, ...(preferences && { [tableId]: preferences }) } };
  }

  /** Whatever an earlier release or a hand has stored. */
  private get tables(): Record<string, unknown> {
    // Widened to `unknown` on purpose: the declared type says nothing about what storage really
    // holds.
    const stored: unknown = this.userPreferences;
    const tables = isDictionary(stored) && stored['tables'];
    return isDictionary(tables) ? tables : {};
  }
}

/**
 * Both parts may be absent, so an empty object passes. Of a sort order and of each column only the
 * name is checked; one column without a name makes the whole entry count as none.
 */
const isTablePreferences = (stored: unknown): stored is TablePreferences =>
  isDictionary(stored) &&
  (stored['sort'] === undefined || hasName(stored['sort'])) &&
  (stored['columns'] === undefined || isArrayOfType(stored['columns'], hasName));

const hasName = (value: unknown): value is { name: string } => isDictionary(value) && isString(value['name']);
