/*
 * Checks how an address and the reports read so far become the parameters that are asked for. The
 * address is a subject that the tests can move on, and writes end in a mock. Two filters carry
 * most cases: an owner, whom the service knows by id, and a site, which it knows by name, so that
 * the item must be fetched first. Delays and faults of the local platform hold such items back
 * while the tests look at what is asked meanwhile.
 */
import { TestBed } from '@angular/core/testing';
import { TableAddress } from '@library/filters-tables/container/table-address';
import { DataSeed, DataSourceType, FieldType } from '@sdk';
import { causeFault, endFaults, resetPlatform } from '@sdk/testing/local-platform';
import { BehaviorSubject } from 'rxjs';
import { startTables } from '../../testing/start-tables';
import type { ReportCustomFilter } from '../report-models';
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

const written = vi.fn<(params: Record<string, string>) => void>();

beforeEach(() => {
  written.mockClear();
  return resetPlatform();
});

/** What lies at the slow path comes once the faults have ended. */
async function open(customFilters: ReportCustomFilter[], address: Record<string, string>, slow?: string) {
  // Replays its current value, which ReportFilters needs when it is created.
  const params = new BehaviorSubject(address);
  await startTables('supervisor', [
    ReportFilters,
    { provide: TableAddress, useValue: { params, write: written } },
  ]);
  // Set once the tables have started and before the filters exist, so that their first reading
  // already meets the delay.
  if (slow) await causeFault(slow, { delay: 60_000, times: 9 });
  const filters = TestBed.inject(ReportFilters);
  filters.configs.set([{ identifier: 'one', chartType: 'table', customFilters }]);
  filters.isComplete.set(true);
  const nameOf = (name: string) => ([filters.values()?.[name]].flat()[0] as DataSeed | undefined)?._display;
  return { filters, nameOf, params };
}

// The id 3 stands in for the owner's name until that arrives. For the site nothing is asked until
// then.
it.each([
  ['asks at once for what the address knows by its id, and names it later', 'users', owner, { owner: '3' }],
  ['waits for an item that the service knows by what only the item tells', 'sites', site, undefined],
])('%s', async (_, path, filter, atOnce) => {
  const { identifier } = filter;
  const { filters, nameOf } = await open([filter], { [identifier]: '3' }, path);
  const asked = () => [filters.params(), nameOf(identifier)];
  await expect.poll(asked).toEqual([atOnce, atOnce && '3']);
  // Shows that the state lasts while the item is held back, and was not just passed through.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(asked()).toEqual([atOnce, atOnce && '3']);
  await endFaults();
  await expect.poll(() => nameOf(identifier)).toMatch(/^\D+$/);
  await expect.poll(() => filters.params()).toEqual(atOnce ?? { site: nameOf(identifier) });
});

it('asks for nothing that another report may still narrow, and follows the first report that defines a filter', async () => {
  const { filters } = await open([], { owner: '3', start: '2026-01-01' });
  const config = (identifier: string, more: object) => ({ identifier, chartType: 'table', ...more });
  const [first, last] = [
    config('first', { customFilters: [{ ...owner, label: 'Whose' }] }),
    config('last', { customFilters: [owner], dateFilters: { startDate: true } }),
  ];
  // All reports are known and none defines a filter or a date, so what the address holds is left
  // out.
  await expect.poll(() => filters.params()).toEqual({});
  filters.isComplete.set(false);
  expect(filters.params()).toBeUndefined();
  filters.configs.set([first]);
  await expect.poll(() => filters.values()?.['owner']).toBeDefined();
  // The owner is defined by now, but no report has offered a start yet, which the address holds
  // too.
  expect([filters.params(), filters.inChips()]).toEqual([undefined, undefined]);
  filters.configs.set([last]);
  // This report defines both the owner and the start, so nothing is left to wait for although
  // isComplete is still false.
  await expect.poll(() => filters.params()).toEqual({ owner: '3', start: '2026-01-01' });
  // Others are still on their way.
  expect(filters.inChips()?.entries).toHaveLength(1);
  expect(filters.all().entries[0].label).toBe('Owner');
  filters.configs.set([first, last]);
  expect(filters.all().entries[0].label).toBe('Whose');
});

it.each([
  [{ start: '2026-05-01' }, ['2026-05-01', '2026-05-01']],
  [{ end: '2026-01-01' }, ['2026-01-01', '2026-01-01']],
  [{ end: '2026-04-30' }, ['2026-02-01', '2026-04-30']],
])('moves the other end of the time along with %j', async (change, expected) => {
  const { filters } = await open([], { start: '2026-02-01', end: '2026-04-01' });
  filters.configs.set([{ identifier: 'one', chartType: 'table', dateFilters: { startDate: true } }]);
  // The empty values are passed in because write does nothing while there are none. The offered
  // start date is what makes it write the period at all.
  filters.write(change, {});
  const { start, end } = written.mock.calls[0][0];
  expect([start, end]).toEqual(expected);
});

// The end leads where no readable start is given, and the start leads otherwise. 31 February is no
// day, so the third address counts as one with an end only.
it.each([
  [{ end: '2026-01-01' }, ['2026-01-01', '2026-01-01']],
  [{ start: '2090-01-01' }, ['2090-01-01', '2090-01-01']],
  [{ start: '2026-02-31', end: '2026-01-01' }, ['2026-01-01', '2026-01-01']],
])('reads of an address with %j a time that can hold something', async (address, expected) => {
  const { filters } = await open([], address);
  expect([filters.start(), filters.end()]).toEqual(expected);
});

it('asks also by an item that is called by its own number', async () => {
  await causeFault('sites/3', { status: 200, body: { id: 3, name: '3' } });
  const { filters } = await open([site], { site: '3' });
  await expect.poll(() => filters.params()).toEqual({ site: '3' });
});

it('leaves no numbers of another address while it waits for an item of the new one', async () => {
  const { filters, params } = await open([site], { site: '3' });
  await expect.poll(() => filters.params()).toBeDefined();
  // Only now, so that the first site has been read and there are parameters that could wrongly
  // remain.
  await causeFault('sites', { delay: 60_000, times: 9 });
  params.next({ site: '2' });
  expect(filters.params()).toBeUndefined();
  await endFaults();
  await expect.poll(() => filters.params()).toEqual({ site: 'Café & ferry pier' });
});

it('waits for no other name than that', async () => {
  const { filters, nameOf } = await open([owner, site], { owner: '3', site: '3' }, 'users');
  // The site has its name while the owner still shows the id: the slow name holds nothing up.
  await expect
    .poll(() => [filters.params(), nameOf('owner')])
    .toEqual([{ owner: '3', site: 'West tower' }, '3']);
});

it('asks for no filter that it can’t apply', async () => {
  const due = { identifier: 'due', label: 'Due', type: FieldType.Date };
  // "next week" can't be read as a date. It is left out, and the owner is asked for all the same.
  const { filters } = await open([owner, due], { owner: '3', due: 'next week' });
  await expect.poll(() => filters.params()).toEqual({ owner: '3' });
});

// With 99 alone the filter is dropped and its text reported. Beside 3, the missing item just falls
// away and the filter stays.
it.each([
  ['99', {}, ['99']],
  ['3,99', { site: 'West tower' }, []],
])('counts without a filter for items that are no more, and says so: %s', async (text, asked, unapplied) => {
  const { filters } = await open([site], { site: text });
  await expect.poll(() => filters.params()).toEqual(asked);
  expect(
    filters
      .all()
      .unappliedOf(filters.values()!)
      .map(({ text }) => text),
  ).toEqual(unapplied);
  // An item that is gone does not count as one that could not be fetched, or the parameters would
  // stay undefined.
  expect(filters.unread()).toEqual([]);
});
