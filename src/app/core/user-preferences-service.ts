import { Service, inject } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';
import type {
  TablePreferences,
  TablePreferencesProvider,
} from '@library/filters-tables/table/table-preferences';
import { PlatformConfig } from './config/platform-config';
import { Authentication } from './session/auth-service';

interface UserPreferences {
  tables: Record<string, TablePreferences>;
}

/** What each user chose for the lists of each project, on this device. */
@Service()
export class UserPreferencesService implements TablePreferencesProvider {
  private readonly storage = inject(StorageService);
  private readonly config = inject(PlatformConfig);
  private readonly auth = inject(Authentication);

  get userKey(): string {
    const { tenant, projectId } = this.config;
    return `KnUserPreferences-${tenant}-${this.auth.userInfo?.id ?? null}-${projectId}`;
  }

  /** Null while nobody is signed in. Another tab may have changed them. */
  get userPreferences(): UserPreferences | null {
    return this.auth.userInfo ? this.storage.loadShared(this.userKey) : null;
  }
  set userPreferences(preferences: UserPreferences) {
    if (this.auth.userInfo) this.storage.store(this.userKey, preferences);
  }

  loadTablePreferences(tableId: string): TablePreferences | null {
    return this.userPreferences?.tables[tableId] ?? null;
  }

  saveTablePreferences(tableId: string, preferences?: TablePreferences): void {
    const { [tableId]: _, ...others } = this.userPreferences?.tables ?? {};
    this.userPreferences = { tables: { ...others, ...(preferences && { [tableId]: preferences }) } };
  }
}
