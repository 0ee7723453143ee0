import { TestBed } from '@angular/core/testing';
import { TableAddress } from '@library/filters-tables/container/table-address';
import { DataSeed, DataSourceType, FieldType } from '@sdk';
import { causeFault, resetPlatform } from '@sdk/testing/local-platform';
import { of } from 'rxjs';
import { startTables } from '../../testing/start-tables';
import { ReportFilters } from './report-filters';

const owner = {
  identifier: 'owner',
  label: 'Owner',
  type: FieldType.Choice,
  loader: { type: DataSourceType.Users },
};
const site = {
  identifier: 'site',
  label: 'Site',
  type: FieldType.Lookup,
  loader: { type: DataSourceType.Collection, id: 'sites', identifierProperty: 'name' },
};

beforeEach(() => resetPlatform());

it.each([
  ['asks at once for what the address knows by its id, and names it later', 'users', owner, { owner: '3' }],
  ['waits for an item that the service knows by what only the item tells', 'sites', site, undefined],
])('%s', async (_, path, filter, atOnce) => {
  const { identifier } = filter;
  await startTables('supervisor', [
    ReportFilters,
    { provide: TableAddress, useValue: { params: of({ [identifier]: '3' }) } },
  ]);
  await causeFault(path, { delay: 700, times: 9 });
  const filters = TestBed.inject(ReportFilters);
  filters.configs.set([{ identifier: 'one', chartType: 'table', customFilters: [filter] }]);
  filters.isComplete.set(true);
  const nameOf = () => ([filters.values()?.[identifier]].flat()[0] as DataSeed | undefined)?._display;
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect([filters.params(), nameOf()]).toEqual([atOnce, atOnce && '3']);
  await expect.poll(nameOf).toMatch(/^\D+$/);
  await expect.poll(() => filters.params()).toEqual(atOnce ?? { site: nameOf() });
});
