/*
 * Opens a dashboard as its node would and watches it in a real browser, once as a page of tables
 * and once as a menu. `open` puts a made-up node behind the navigation, runs `openDashboard` and
 * gives its inputs to the component. Faults and delays of the local platform have to be set before
 * that, since the page asks for its tables as soon as it stands. As tables come in their own time,
 * most expectations poll.
 */
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { KeptPlaces } from '@app/content/kept-places';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { ContentKinds } from '@app/content/node/content-kinds';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { KeptHeights } from '@library/kit/kept-heights';
import { StructureNode, StructureNodeType, TableDetailTemplate } from '@sdk';
import { causeFault, endFaults, resetPlatform } from '@sdk/testing/local-platform';
import { EMPTY } from 'rxjs';
import { page } from 'vitest/browser';
import { openTable } from '../table-page/open-table';
import { TableColumnFactory } from '../tables/table-columns';
import { startTables } from '../testing/start-tables';
import { openDashboard } from './open-dashboard';

/**
 * The index in this list is the position of a table: 0, 1 and 2. The inspector lacks the role for
 * the second.
 */
const published = [
  { identifier: 'inspection-table' },
  { identifier: 'approved-inspections', roles: 'Supervisor' },
  // Of users, which stand in no dashboard.
  { identifier: 'people' },
];

/**
 * Starts tables as somebody, with a node of these tables and tags. A test that opens twice must
 * reset the testing module in between.
 */
async function open(
  username: string,
  bucketOptions = published,
  providers: Provider[] = [],
  tags: string[] = [],
): Promise<void> {
  // Whatever the route, the navigation answers with this node; the tags decide between page and
  // menu.
  const node: StructureNode = { nodeId: '24', type: StructureNodeType.Dashboard, bucketOptions, tags };
  const navigation = { getNodeFromSnapshot: () => node, findNode: () => null, navigationEnd: EMPTY };
  await startTables(username, [
    { provide: ShellNavigationService, useValue: navigation },
    { provide: ContentKinds, useValue: { Table: async () => openTable } },
    providers,
  ]);
  // `openDashboard` injects its services, which works only within an injection context.
  const { component, inputs } = await TestBed.runInInjectionContext(() => openDashboard({}));
  const fixture = TestBed.createComponent<unknown>(component);
  // As the place of a screen has it.
  (fixture.nativeElement as HTMLElement).classList.add('kn-fills');
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
}

const heading = (name: string) => page.getByRole('heading', { name });
/**
 * The pattern leaves out the first letter, so it finds "Inspections" as well as "Approved
 * inspections". Digits, blanks and hyphens before the name are cut off.
 */
const tables = () =>
  page
    .getByRole('link', { name: /nspections/ })
    .elements()
    .map((link) => link.textContent!.replace(/^[\s\d-]+/, '').trim());

beforeEach(() => resetPlatform());

it.each([
  ['inspector', ['Inspections']],
  ['supervisor', ['Inspections', 'Approved inspections']],
])('shows to the %s %j', async (username, expected) => {
  await open(username);
  await expect.poll(tables).toEqual(expected);
});

it('names a table that is broken, and opens it at another try', async () => {
  // Nine failures outlast repeated requests; the fault stays until `endFaults`.
  await causeFault('tables/inspection-table', { status: 500, times: 9 });
  await open('inspector');
  // The title comes with the definition, which failed, so the identifier stands in for it.
  await expect.element(heading('inspection-table')).toBeVisible();
  await endFaults();
  await page.getByRole('button', { name: SharedTermsTK.ActionRetry }).click();
  await expect.poll(tables).toEqual(['Inspections']);
});

it('leaves out a table that the user may not see', async () => {
  await causeFault('tables/inspection-table', { status: 403, times: 9 });
  await open('supervisor');
  const blocks = () => [...document.querySelectorAll<HTMLElement>('kh-dashboard-table')];
  // In the published order: the first is forbidden, the second is shown, and the third holds
  // users. Hidden blocks stay in the document.
  await expect.poll(() => blocks().map(({ hidden }) => hidden)).toEqual([true, false, true]);
});

it('keeps the room of a table that comes late', async () => {
  const next = page.getByRole('link', { name: /Approved inspections/ });
  const place = () => next.element().getBoundingClientRect().top;
  const isSettled = () => document.querySelector('.awaited') === null;
  await open('supervisor');
  await expect.poll(tables).toHaveLength(2);
  // Measured too early, the place would still move, and the comparison at the end would fail by
  // chance.
  await expect.poll(isSettled).toBe(true);
  // The browser tells of new sizes at the end of a frame.
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
  const before = place();
  // Fetched before the reset, which would otherwise end in a new instance without the heights of
  // the first visit.
  const heights = { provide: KeptHeights, useValue: TestBed.inject(KeptHeights) };
  TestBed.resetTestingModule();
  await causeFault('tables/inspection-table', { delay: 700 });
  await open('supervisor', published, [heights]);
  // The delayed table is still missing at this moment, so the place is compared while its room is
  // merely kept.
  await expect.poll(tables).toEqual(['Approved inspections']);
  expect(place()).toBe(before);
});

it('leaves a table folded for who comes back', async () => {
  // Without an implementation of its own the spy just records, and the real method goes on
  // working.
  const keep = vi.spyOn(KeptPlaces.prototype, 'keep');
  await open('inspector');
  await expect.poll(tables).toHaveLength(1);
  const row = page.getByRole('link', { name: /^INS-/ }).first();
  await expect.element(row).toBeVisible();
  await page.getByRole('button', { expanded: true }).click();
  await expect.element(row).not.toBeInTheDocument();
  // The second argument of `keep` names the thing, and the third reads its present state; both are
  // functions.
  const [, thing, read] = keep.mock.calls.find(([, thing]) => thing().includes('inspection-table'))!;
  // Read after the folding, so this is the state in which somebody leaves the page.
  const left = { [thing()]: read() };
  TestBed.resetTestingModule();
  // Plays the return: the table gets back what it left, and other things get undefined, as on a
  // first visit.
  keep.mockImplementation((_owner, thing) => left[thing()] as never);
  await open('inspector');
  await expect.poll(tables).toHaveLength(1);
  await expect.element(page.getByRole('button', { expanded: false })).toBeVisible();
});

it('leaves to developers what an unexpected error says', async () => {
  const create = () => {
    throw new TypeError('No columns');
  };
  // Fails in the page's own code and not in a request, so no answer of the platform explains it;
  // the general text must do.
  await open('inspector', published, [{ provide: TableColumnFactory, useValue: { create } }]);
  await expect.element(heading('Inspections')).toBeVisible();
  await expect.element(page.getByText(SharedTermsTK.ErrorUnknown)).toBeVisible();
});

// Two ways to the same message: in the first the tables are asked for and missing, in the second
// the role lets none through and the page starts with an empty list.
it.each([
  ['all of its tables are gone', published],
  ['none is for the user', [{ identifier: 'inspection-table', roles: 'Captain' }]],
])('says so when %s', async (_, tables) => {
  await causeFault('/tables/', { status: 404, times: 9 });
  await open('supervisor', tables);
  await expect.element(heading(SharedTermsTK.Error)).toBeVisible();
  await expect.element(page.getByText(CommonTK.TableFeedbackDataEmptyDescription)).toBeVisible();
});

it('opens from a menu the first table that has a place in it', async () => {
  await causeFault('tables/people', { delay: 300 });
  // Navigation is merely recorded, so the dashboard stays open and its menu can be looked at.
  const navigate = vi.spyOn(Router.prototype, 'navigate').mockResolvedValue(true);
  await open('supervisor', published.toReversed(), [], [TableDetailTemplate.MenuView]);
  // Reversed, the users stand at 0 and the approved inspections at 1. The users come late and have
  // no place, so the choice must wait for them and then pass them over, giving `$module: 1`.
  await expect.poll(() => navigate.mock.lastCall?.[0]).toEqual(['approved-inspections', { $module: 1 }]);
  expect(navigate).toHaveBeenCalledOnce();
  await expect.element(page.getByText('People')).not.toBeInTheDocument();
});

it('says so when its menu has a place for no table', async () => {
  // The table loads well here, but its title is empty in the sense of the menu, which leaves
  // `isBare` true.
  await open('supervisor', [{ identifier: 'people' }], [], [TableDetailTemplate.MenuView]);
  await expect.element(page.getByText(CommonTK.TableFeedbackDataEmptyDescription)).toBeVisible();
});

it('names in a menu also a table that could not be asked for, and asks again', async () => {
  await page.viewport(1280, 900);
  vi.spyOn(Router.prototype, 'navigate').mockResolvedValue(true);
  await causeFault('tables/approved-inspections', { status: 500, times: 9 });
  await open('supervisor', published, [], [TableDetailTemplate.MenuView]);
  // The hyphen tells the identifier from the title "Approved inspections", which is expected
  // further down.
  await expect.element(page.getByText('approved-inspections')).toBeVisible();
  await endFaults();
  // Nobody presses a button: the browser's return to the network is what makes the menu ask again.
  dispatchEvent(new Event('online'));
  await expect.element(page.getByText('Approved inspections')).toBeVisible();
});

it('keeps to itself what the platform says of its paths', async () => {
  // The message of the answer holds a path; the page is expected to show its own text for a
  // refusal.
  await causeFault('/tables/', { status: 403, body: { message: 'You may not read tables/x' }, times: 9 });
  await open('supervisor', published, [], [TableDetailTemplate.MenuView]);
  await expect.element(page.getByText(ShellTK.ErrorRequestForbidden)).toBeVisible();
});
