import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { StoredContext } from '@app/core/context/stored-context';
import { startUsers } from '@app/core/users/testing/start-users';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { FilterAstNodeAdapter } from '@library/filters-tables/filters/filter-ast-node-adapter';
import { FilterEntryAdapter } from '@library/filters-tables/filters/filter-entry-adapter';
import { FilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/filter-entry-data-descriptor-adapter';
import { KnFilterAstNodeAdapter } from '@library/filters-tables/filters/kn-filter-ast-node-adapter';
import { KnFilterEntryAdapter } from '@library/filters-tables/filters/kn-filter-entry-adapter';
import { KnFilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/kn-filter-entry-data-descriptor-adapter';
import { FilterSerializer } from '@library/filters-tables/filters/filter-serializer';
import { KnFilterSerializer } from '@library/filters-tables/filters/kn-filter-serializer';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { resetPlatform } from '@sdk/testing/local-platform';
import { ModuleInfo, PublishedTables } from '../tables/table-page-config';
import { tableProviders } from './table-providers';

/** The list of people, by itself or below another page. */
async function open(module?: ModuleInfo) {
  const page = await TestBed.inject(PublishedTables).get('people');
  const providers = [provideRouter([]), ...tableProviders(page, module)];
  const injector = createEnvironmentInjector(providers, TestBed.inject(EnvironmentInjector));
  return { page, manager: injector.get(TableContainerManager) };
}

beforeEach(async () => {
  await resetPlatform();
  await startUsers('admin', [
    { provide: FilterAstNodeAdapter, useClass: KnFilterAstNodeAdapter },
    {
      provide: FilterSerializer,
      useFactory: () => new KnFilterSerializer(TestBed.inject(HierarchyUnitLoader)),
    },
    { provide: FilterEntryAdapter, useClass: KnFilterEntryAdapter },
    { provide: FilterEntryDataDescriptorAdapter, useClass: KnFilterEntryDataDescriptorAdapter },
  ]);
  TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
});

it('exports the users that the list shows, searched and filtered', async () => {
  const { page, manager } = await open();
  const exported = async () => (await fetch((await manager.downloadConfig!.getUrl())!)).text();
  manager.createDataSource({ q: 'Ilić' });
  expect((await exported()).trim().split('\n')).toHaveLength(2);
  const { identifier } = page.filterEntries.find(({ identifier }) => identifier === 'roles')!;
  manager.createDataSource({ filters: { [identifier]: ['Supervisor'] } as never });
  const text = await exported();
  expect([text.includes('supervisor'), text.includes('visitor')]).toEqual([true, false]);
});

it('offers new users only where their screens are', async () => {
  const [{ manager: own }, { manager: related }] = [await open(), await open({ identifier: 'people' })];
  await expect.poll(() => own.addActionConfig).toBeDefined();
  expect(related.addActionConfig).toBeUndefined();
});
