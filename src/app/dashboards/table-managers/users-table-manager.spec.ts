/*
 * Tests the manager of the people table through tableProviders, as a real place would create it.
 * They check that the export follows the search and filters of the list, that columns the user may
 * not read are left out, and that new users are offered only by a table that stands by itself.
 */
import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { ContentClient, PublishedContent, Table } from '@sdk';
import { resetPlatform } from '@sdk/testing/local-platform';
import { startTables } from '../testing/start-tables';
import { ModuleInfo, PublishedTables } from '../tables/table-page-config';
import { tableProviders } from './table-providers';

/** The list of people, by itself or below another page. */
async function open(module?: ModuleInfo) {
  const page = await TestBed.inject(PublishedTables).get('people');
  const providers = [provideRouter([]), ...tableProviders(page, module)];
  // A new child injector for each call gives each its own manager and module, while the other
  // services are shared with the TestBed.
  const injector = createEnvironmentInjector(providers, TestBed.inject(EnvironmentInjector));
  return { page, manager: injector.get(TableContainerManager) };
}

beforeEach(async () => {
  await resetPlatform();
  await startTables('admin');
});

it('exports the users that the list shows, searched and filtered', async () => {
  const { page, manager } = await open();
  // Fetches anew at each call, so the result reflects the latest createDataSource().
  const exported = async () => (await fetch((await manager.downloadConfig!.getUrl())!)).text();
  manager.createDataSource({ q: 'Ilić' });
  // One line of headings and one user who matches.
  expect((await exported()).trim().split('\n')).toHaveLength(2);
  const { identifier } = page.filterEntries.find(({ identifier }) => identifier === 'roles')!;
  manager.createDataSource({ filters: { [identifier]: ['Supervisor'] } as never });
  const text = await exported();
  expect([text.includes('supervisor'), text.includes('visitor')]).toEqual([true, false]);
});

it('shows who may read a part of the others all columns of that part', async () => {
  await startTables('leader');
  const people = await TestBed.inject(PublishedContent).getTable('people');
  const shown = [
    'company.name',
    'manager.phone',
    'unitPaths',
    'status',
    'isMfaEnabled',
    'claims.certificate',
  ];
  const columns = [...shown, 'email', 'claims.locker'].map((identifier) => ({ identifier }));
  // Replaces the published columns for the next open(). The two that are appended to `shown` are
  // published as well, but must not appear.
  vi.spyOn(ContentClient.prototype, 'getTable').mockResolvedValue({ ...people, columns } as Table);
  const { manager } = await open();
  expect(manager.tableConfig.columns.map(({ name }) => name)).toEqual(shown);
});

it('offers new users only where their screens are', async () => {
  const [{ manager: own }, { manager: related }] = [await open(), await open({ identifier: 'people' })];
  // The options arrive after the provisioning lists have loaded, so the test has to wait for them.
  await expect.poll(() => own.addActionConfig).toBeDefined();
  // With a module the constructor returns before it loads anything, so this one stays undefined.
  expect(related.addActionConfig).toBeUndefined();
});
