/*
 * Prepares TestBed for specs about tables: it starts the users with the filter adapters added,
 * then sets the stored project. Await it before creating a component, or the project isn't set
 * yet.
 */
import { Provider, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { startUsers } from '@app/core/users/testing/start-users';
import { FilterAstNodeAdapter } from '@library/filters-tables/filters/filter-ast-node-adapter';
import { FilterEntryAdapter } from '@library/filters-tables/filters/filter-entry-adapter';
import { FilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/filter-entry-data-descriptor-adapter';
import { FilterSerializer } from '@library/filters-tables/filters/filter-serializer';
import { KnFilterAstNodeAdapter } from '@library/filters-tables/filters/kn-filter-ast-node-adapter';
import { KnFilterEntryAdapter } from '@library/filters-tables/filters/kn-filter-entry-adapter';
import { KnFilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/kn-filter-entry-data-descriptor-adapter';
import { KnFilterSerializer } from '@library/filters-tables/filters/kn-filter-serializer';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';

/** What published tables and reports need, in the project "harbour" of the local platform. */
export async function startTables(username: string, providers: Provider[] = []): Promise<void> {
  // The caller's providers stand last, and in Angular the last one for a token wins, so a spec can
  // replace any of the four above them. The serializer has a factory because it is handed its
  // loader as an argument.
  await startUsers(username, [
    { provide: FilterAstNodeAdapter, useClass: KnFilterAstNodeAdapter },
    { provide: FilterEntryAdapter, useClass: KnFilterEntryAdapter },
    { provide: FilterEntryDataDescriptorAdapter, useClass: KnFilterEntryDataDescriptorAdapter },
    { provide: FilterSerializer, useFactory: () => new KnFilterSerializer(inject(HierarchyUnitLoader)) },
    providers,
  ]);
  // Comes after the providers, as the first TestBed.inject() closes the testing module to further
  // ones.
  TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
}
