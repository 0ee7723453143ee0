/*
 * Checks in a real browser how the table container keeps its list, its inputs and the address in
 * step. Each test opens an address through a router with a list route and a record route below it,
 * using a manager that notes the inputs of every data source it is asked for. The tests then
 * compare those notes with the rows, the scroll position, the address and the history. Fixed waits
 * of 400 or 500 ms outlast the container's pause of 350 ms, so that a list that should not come
 * would have shown itself.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter, withComponentInputBinding, withRouterConfig } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { page } from 'vitest/browser';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { FilterType } from '@library/foundation/filters/filter-type';
import { ToastService } from '@library/kit/toast/toast.service';
import { FilterRegistry } from '../filters/filter-registry';
import { KnFilterRegistry } from '../filters/kn-filter-registry';
import { TableDataSource, TableLoadOptions } from '../table/table-data-source';
import { TableInputs } from '../table/table-inputs';
import { TableContainer } from './table-container';
import { ItemUpdate, TableContainerManager } from './table-container-manager';
import { TableInputManager } from './table-input-manager';
import { TableSyncRoute } from './table-sync-route';

beforeEach(() => page.viewport(1280, 900));

const record = { id: 1, name: 'Crane' };

class Source extends TableDataSource<object> {
  constructor(private readonly records: object[] = [record]) {
    super();
  }

  /**
   * Answers in a microtask, after load has returned, with one page: offset 10 and limit 10 give
   * the records at 10 to 19, and an offset past the end gives an empty page.
   */
  load({ offset, limit }: TableLoadOptions): void {
    queueMicrotask(() => this.stream.next({ data: this.records.slice(offset, offset + limit) }));
  }
}

@Component({
  selector: 'kn-test-page',
  imports: [TableContainer, TableSyncRoute],
  template: '<kn-table-container knSyncRoute style="height: 600px" />',
})
class TestPage {}

@Component({ selector: 'kn-test-detail', template: 'Detail' })
class TestDetail {}

/** The lists that have been asked for, as the address would write them. */
async function open(address: string, more: Partial<TableContainerManager> = {}, records?: object[]) {
  const asked: object[] = [];
  // Stays pending until a test resolves it, which lets a test look at the screen before the name
  // of a unit has arrived.
  const units = Promise.withResolvers<object>();
  const inputManager = new TableInputManager(
    [
      { type: FilterType.Text, identifier: 'name', label: 'Name' },
      { type: FilterType.HierarchyUnit, identifier: 'site', label: 'Site' },
    ],
    { getUnit: () => units.promise } as never,
  );
  const manager: TableContainerManager = {
    tableConfig: { columns: [{ name: 'name', label: 'Name', sortable: true }] },
    showSearch: true,
    inputManager,
    // One entry per data source created, so the length of the array is the number of lists asked
    // for.
    createDataSource: (inputs) => {
      asked.push(inputManager.serializeInputs(inputs));
      return new Source(records);
    },
    reload: new Subject<void>(),
    update: new Subject<TableInputs>(),
    updateItem: new Subject<ItemUpdate>(),
    ...more,
  };
  // The record route is a child of the list route, so the list stays on screen when a record opens
  // below it.
  const children = [{ path: ':id', component: TestDetail }];
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideRouter(
        [{ path: 'list/:identifier', component: TestPage, children }],
        withComponentInputBinding(),
        withRouterConfig({ paramsInheritanceStrategy: 'emptyOnly' }),
      ),
      { provide: TableContainerManager, useValue: manager },
      { provide: FilterRegistry, useClass: KnFilterRegistry },
    ],
  });
  const harness = await RouterTestingHarness.create(address);
  await harness.fixture.whenStable();
  return { asked, manager, units, router: TestBed.inject(Router) };
}

/**
 * No translations are provided, so the keys themselves appear as texts and can be used to find
 * elements. A locator looks its element up on use, which is why one constant serves all tests.
 */
const search = page.getByPlaceholder(CommonTK.SearchInputPlaceholder);

it('asks for one list: the one that the address names', async () => {
  const { asked } = await open('/list/cranes;name=Liebherr%2050%25;sort=-name');
  await expect.element(page.getByText('Name: Liebherr 50%')).toBeVisible();
  // A single entry shows that no unfiltered list was requested before the address was read. The
  // escapes %20 and %25 arrive decoded, as a space and a percent sign.
  expect(asked).toEqual([{ name: 'Liebherr 50%', sort: '-name' }]);
});

it('does not wait for the name of what an address knows by its id', async () => {
  const { asked, units } = await open('/list/cranes;site=u1');
  await expect.element(page.getByText('Site: u1')).toBeVisible();
  units.resolve({ id: 'u1', label: 'Quay', path: [{ id: 'u1', label: 'Quay' }] });
  await expect.element(page.getByText('Site: Quay')).toBeVisible();
  // Still one entry: the name that came later changes the display, not what is asked for.
  expect(asked).toEqual([{ site: 'u1' }]);
});

it('begins another list at its top, and keeps the place in the same one', async () => {
  const records = Array.from({ length: 95 }, (_, id) => ({ id, name: `Crane ${id}` }));
  const { manager } = await open('/list/cranes', {}, records);
  const area = document.querySelector('kn-table-container .kn-scrolls')!;
  const rows = () => document.querySelectorAll('[data-row]').length;
  // Every scroll to the end adds a page of ten rows to the ten that the list starts with.
  for (const count of [20, 30, 40]) {
    area.scrollTo(0, area.scrollHeight);
    await expect.poll(rows).toBe(count);
  }
  const place = area.scrollTop;
  // None of the 95 records has the id 100, so this change schedules a reload instead of replacing
  // a row.
  manager.updateItem!.next({ id: 100 });
  await page.getByRole('button', { name: SharedTermsTK.ActionRefresh }).click();
  await new Promise((resolve) => setTimeout(resolve, 500));
  // The inputs are the same as before, so the new source renews the old list: all 40 rows and the
  // scroll position remain.
  expect([rows(), area.scrollTop]).toEqual([40, place]);
  await search.fill('quay');
  // The search text makes it another list, which starts with its first ten rows. The source does
  // not filter, so the count reflects paging alone.
  await expect.poll(() => [rows(), area.scrollTop]).toEqual([10, 0]);
});

it('follows several changes with one list, and the address with it, what is open below it included', async () => {
  const { asked, router } = await open('/list/cranes;$module=1;name=Tower/1');
  // In one go, however slow the machine is.
  const field = search.element() as HTMLInputElement;
  // Setting the value and dispatching the event by hand keeps both changes in one synchronous run,
  // so they fall within one pause.
  field.value = 'quay';
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
  (page.getByRole('button', { name: 'Name', exact: true }).element() as HTMLElement).click();
  // The parameter beginning with $ and the open record 1 survive, while q and sort join the filter
  // that was there.
  await expect.poll(() => router.url).toBe('/list/cranes;$module=1;name=Tower;q=quay;sort=name/1');
  await expect.poll(() => asked).toEqual([{ name: 'Tower' }, { name: 'Tower', q: 'quay', sort: 'name' }]);
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(asked.length).toBe(2);
});

it('lists nothing anew for a search that is only entered', async () => {
  const { asked } = await open('/list/cranes');
  await search.click();
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(asked.length).toBe(1);
});

it('lets Back lead out of a search at once, not letter by letter', async () => {
  const { router } = await open('/list/cranes');
  // Makes the router react to Back. An app gets this from its initial navigation, which the
  // harness does not perform.
  router.setUpLocationChangeListener();
  // The first letter adds a step to the history, since there was no q before it; the next two
  // replace that step. One Back therefore skips all three.
  for (const text of ['q', 'qu', 'quay']) {
    await search.fill(text);
    await expect.poll(() => router.url).toBe(`/list/cranes;q=${text}`);
  }
  TestBed.inject(Location).back();
  await expect.poll(() => router.url).toBe('/list/cranes');
});

it('lets Back lead to the list from a record that was opened while a search was on its way', async () => {
  const { router } = await open('/list/cranes');
  router.setUpLocationChangeListener();
  await router.navigateByUrl('/list/cranes/1');
  // The address now has a segment below the list, so the search replaces the step of the record
  // instead of adding one. The history holds the plain list and then the record with the search.
  await search.fill('quay');
  await expect.poll(() => router.url).toBe('/list/cranes;q=quay/1');
  TestBed.inject(Location).back();
  await expect.poll(() => router.url).toBe('/list/cranes');
});

it('opens a record whose screen is still on its way when the search is told', async () => {
  const { router } = await open('/list/cranes');
  const arrival = Promise.withResolvers<boolean>();
  // The guard keeps the navigation to the record running until the test resolves it.
  router.config[0].children![0].canActivate = [() => arrival.promise];
  const opening = router.navigateByUrl('/list/cranes/1');
  await search.fill('quay');
  // Long enough for the search to take effect while the record is still being opened; its address
  // has to wait, as a second navigation would cancel the first.
  await new Promise((resolve) => setTimeout(resolve, 400));
  arrival.resolve(true);
  expect(await opening).toBe(true);
  await expect.poll(() => router.url).toBe('/list/cranes;q=quay/1');
});

// Covers an address without an order and one that names a column the table does not have. In both
// cases the order by name stays.
it.each(['', ';sort=-gone'])(
  'keeps the order that the user chose where an address has "%s"',
  async (sort) => {
    const { asked, router } = await open('/list/cranes;sort=name');
    await router.navigateByUrl(`/list/cranes;q=yard${sort}`);
    await expect.poll(() => asked.at(-1)).toEqual({ q: 'yard', sort: 'name' });
  },
);

it('replaces the row of a changed record, and loads a new one', async () => {
  const { asked, manager } = await open('/list/cranes');
  await expect.element(page.getByText('Crane')).toBeVisible();
  // The wrapped form names the property to match by. Row 1 is found and replaced in place, so no
  // further list is asked for.
  manager.updateItem!.next({ item: { id: 1, name: 'Derrick' }, trackBy: 'id' });
  await expect.element(page.getByText('Derrick')).toBeVisible();
  expect(asked.length).toBe(1);
  // A bare record is matched by its id; there is no row with id 2, so the list is loaded anew.
  manager.updateItem!.next({ id: 2, name: 'Hoist' });
  await expect.poll(() => asked.length).toBe(2);
});

it('says when a download has failed', async () => {
  // Silences the error that the container logs for the failed download.
  vi.spyOn(console, 'error').mockReturnValue();
  const getUrl = () => Promise.reject(new Error('Gone'));
  await open('/list/cranes', { downloadConfig: { name: 'cranes.csv', getUrl } });
  const download = page.getByRole('button', { name: SharedTermsTK.ActionDownload });
  await download.click();
  await expect.element(download).toBeEnabled();
  expect(TestBed.inject(ToastService).toasts()).toMatchObject([{ message: CommonTK.FeedbackFail }]);
});
