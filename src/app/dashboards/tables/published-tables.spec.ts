/*
 * Tests published tables from their definition to the records they list, against a platform that
 * is started once and content that is started anew before each test. One helper builds a table
 * from its providers and loads a page of it; another builds the modules on the page of a record,
 * whose filters and context then go into the first. Several tests swap in an altered definition by
 * spying on ContentClient. The static filter is also tested alone, with trees built by hand.
 */
import { Injector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OwnPlatform } from '@app/content/testing/own-platform';
import { Session } from '@app/core/session/session';
import { Permissions } from '@app/core/permissions/permissions';
import { AppDataDescriptorPermissionController } from '@app/core/permissions/data-descriptor-permission-controller';
import { signInAs, startContent } from '@app/content/testing/signed-in';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { FilterAstNodeAdapter } from '@library/filters-tables/filters/filter-ast-node-adapter';
import { FilterEntryAdapter } from '@library/filters-tables/filters/filter-entry-adapter';
import { FilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/filter-entry-data-descriptor-adapter';
import { FilterSerializer } from '@library/filters-tables/filters/filter-serializer';
import { KnFilterAstNodeAdapter } from '@library/filters-tables/filters/kn-filter-ast-node-adapter';
import { KnFilterEntryAdapter } from '@library/filters-tables/filters/kn-filter-entry-adapter';
import { KnFilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/kn-filter-entry-data-descriptor-adapter';
import { KnFilterSerializer } from '@library/filters-tables/filters/kn-filter-serializer';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { KnHierarchyUnitLoader } from '@library/inputs/hierarchy/kn-hierarchy-unit-loader';
import { UserDataDescriptorPermissionController } from '@library/data/descriptors/permission-controller';
import { DataDescriptorAdapterCache } from '@library/data/descriptors/data-descriptor-adapter-cache';
import {
  AstNode,
  ContentClient,
  FormData,
  FormDataClient,
  NodeType,
  PermissionAction,
  PublishedContent,
  Query,
  Table,
  UsersClient,
} from '@sdk';
import { DetailContextProvider } from '../table-detail/detail-context';
import { DetailModules } from '../table-detail/detail-modules';
import { TableManager } from '../table-managers/table-manager';
import { tableProviders } from '../table-managers/table-providers';
import { AddableForms } from './addable-forms';
import { createStaticFilter, nothing } from './static-filter';
import { ModuleInfo, PublishedTables } from './table-page-config';

let platform: OwnPlatform;

beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  // Swallows warnings in every test; take this out to see them when a test fails for no visible
  // reason.
  vi.spyOn(console, 'warn').mockReturnValue();
  await startContent(platform, [
    { provide: UserDataDescriptorPermissionController, useExisting: AppDataDescriptorPermissionController },
    { provide: HierarchyUnitLoader, useExisting: KnHierarchyUnitLoader },
    { provide: FilterAstNodeAdapter, useClass: KnFilterAstNodeAdapter },
    { provide: FilterEntryAdapter, useClass: KnFilterEntryAdapter },
    { provide: FilterEntryDataDescriptorAdapter, useClass: KnFilterEntryDataDescriptorAdapter },
    {
      provide: FilterSerializer,
      useFactory: (units: HierarchyUnitLoader) => new KnFilterSerializer(units),
      deps: [HierarchyUnitLoader],
    },
  ]);
});

const describeTable = (identifier: string) => TestBed.inject(PublishedTables).get(identifier);

/** What somebody sees who opens the table. */
async function list(identifier: string, module?: ModuleInfo): Promise<FormData[]> {
  // The table's providers go into a child injector, so each call gets a manager of its own, while
  // whatever they don't provide comes from the TestBed.
  const parent = TestBed.inject(Injector);
  const providers = tableProviders(await describeTable(identifier), module);
  const manager = Injector.create({ providers, parent }).get(
    TableContainerManager,
  ) as unknown as TableManager;
  const source = manager.createDataSource({});
  // Subscribed before load is called, so that the answer can't slip by. The promise keeps the
  // first emission only. A RecordSource reports a failure as { error } without data, in which case
  // list gives undefined and the caller's expectation breaks.
  const answer = new Promise((resolve) => source.connect().subscribe(resolve));
  // Lengths compared in the tests are those of this first page, of 100 records at most.
  void source.load({ offset: 0, limit: 100 });
  return ((await answer) as { data: FormData[] }).data;
}

/**
 * Distinct values as sorted JSON text, so that objects compare by their content. A string keeps
 * its quotes: Approved becomes "Approved" with the quotation marks inside the text.
 */
const valuesOf = (records: FormData[], name: string) =>
  [...new Set(records.map((record) => JSON.stringify(record[name])))].sort();

it('list what their own filter leaves', async () => {
  // More than one state has to be there in the first table; otherwise the next expectation could
  // hold without any filter at work.
  expect(valuesOf(await list('inspection-table'), '_state').length).toBeGreaterThan(1);
  expect(valuesOf(await list('approved-inspections'), '_state')).toEqual(['"Approved"']);
});

/** The tables on the page of a record. */
async function openModules(record: FormData): Promise<DetailModules> {
  // The modules come from the definition of this one table, whichever table the record was taken
  // from.
  const { detail } = (await describeTable('sites-inspected')).table;
  const context = new DetailContextProvider(TestBed.inject(ContextProvider), record);
  return runInInjectionContext(TestBed.inject(Injector), () => new DetailModules(detail!.modules!, context));
}

it('list on the page of a record what belongs to it, and nothing where the record belongs nowhere', async () => {
  // The record is taken from the list itself, so its site has at least one match. The related list
  // must also be shorter than the whole, or the filter would have done nothing.
  const all = await list('inspection-table');
  const [record] = all;
  const related = await list('inspection-table', (await openModules(record)).getModule(0));
  expect(valuesOf(related, 'site')).toEqual([JSON.stringify(record['site'])]);
  expect(related.length).toBeLessThan(all.length);
  // Set only now, because the lists above have sent queries of their own.
  const query = vi.spyOn(FormDataClient.prototype, 'query');
  // Takes away the very field that ties the record to others. The list must then be empty without
  // any request, not merely come back empty.
  const { site: _, ...untied } = record;
  expect(await list('inspection-table', (await openModules(untied)).getModule(0))).toEqual([]);
  expect(query).not.toHaveBeenCalled();
});

it('read the record of the page also in the filter of a table of its own', async () => {
  const [record] = await list('inspection-table');
  const modules = await openModules(record);
  // The condition moves from the module into the definition of the table, and the module is passed
  // on without it. What is left of the module still has to bring the context in which the
  // condition is resolved.
  const { filter } = modules.modules[0];
  const table = await TestBed.inject(PublishedContent).getTable('inspection-table');
  vi.spyOn(ContentClient.prototype, 'getTable').mockResolvedValue({ ...table, filter });
  const related = await list('inspection-table', { ...modules.getModule(0)!, filter: undefined });
  expect(valuesOf(related, 'site')).toEqual([JSON.stringify(record['site'])]);
});

/**
 * The tree for one comparison of the field site with an expression, the smallest part that the
 * static filter keeps or drops.
 */
const compare = (op: string, expression: string) => ({
  type: NodeType.Operator,
  op,
  args: [
    { type: NodeType.Identifier, value: 'site' },
    { type: NodeType.Expression, value: expression },
  ],
});
const combine = (op: string, ...args: object[]) => ({ type: NodeType.Combinator, op, args });
/**
 * The record in the cases below has an id but no site, so this comparison has no value and the
 * next one has.
 */
const untied = compare('eq', '$detail.site');
const tied = compare('eq', '$detail.id');

// An untied comparison is dropped, and the loss works its way up: an "and" that lacks a part goes
// as a whole, an "or" lives on while one part is left. In the second case the inner "and" goes
// too, so both alternatives are gone and nothing remains. "not" and "ne" are kept unexamined, and
// $user.company doesn't read $detail, so these stay possible and their blank value ends in a query
// without a condition.
it.each([
  ['nothing', combine('and', tied, untied)],
  ['nothing', combine('or', untied, combine('and', tied, untied))],
  ['what else belongs to it', combine('or', tied, untied)],
  ['all others', compare('ne', '$detail.site')],
  ['all others', combine('not', untied)],
  ['all of whoever has no company', compare('eq', '$user.company')],
])('list %s on the page of a record without a site for %j', (expected, filter) => {
  // Takes the place of the injected context. It holds no user either, so $user.company is blank as
  // well.
  const context = { get: () => ({ detail: { id: 'one' } }) };
  const module = { identifier: 'cranes', filter: filter as AstNode, context };
  const found = TestBed.runInInjectionContext(() => createStaticFilter({} as Table, module));
  const query = new Query().fromAst(found).stringify();
  // Compared by identity, since "nothing" and "all others" both give an empty query text and could
  // not be told apart by it.
  const isNothing = found === nothing;
  expect([isNothing, query]).toEqual([
    expected === 'nothing',
    expected === 'what else belongs to it' ? expect.stringContaining('one') : '',
  ]);
});

it('offer the forms whose records the user may add', async () => {
  const offered = async () =>
    (await TestBed.inject(AddableForms).of('incidents')).map(({ identifier }) => identifier);
  expect(await offered()).toEqual(['incident-report']);
  // May read the form and the records.
  await signInAs('visitor');
  expect(await offered()).toEqual([]);
});

it('ask for the form of a new record only where a condition may depend on it', async () => {
  const getForm = vi.spyOn(TestBed.inject(PublishedContent), 'getForm');
  const session = TestBed.inject(Session);
  const offered = () => TestBed.inject(AddableForms).of('incidents');
  expect(await offered()).toHaveLength(1);
  // The grant has no condition yet, so the form is offered without a look at its definition.
  expect(getForm).not.toHaveBeenCalled();
  // A new record of this form has the state Start: the first condition keeps the form, the second
  // drops it.
  for (const [state, count] of [
    ['Start', 1],
    ['Reported', 0],
  ] as const) {
    const args = [
      { type: 3, value: '_state' },
      { type: 2, value: state },
    ];
    const condition = { type: 1, op: 'eq', args } as unknown as AstNode;
    // Builds new permissions instead of changing the old ones. The condition stands after the
    // spread, so the second round replaces that of the first. It is put on the add action of each
    // permission, not just on that of this bucket.
    session.permissions.value = session.permissions.value!.map((one) => ({
      ...one,
      actions: one.actions.map((action) =>
        action.name === PermissionAction.Add ? { ...action, condition } : action,
      ),
    }));
    expect(await offered()).toHaveLength(count);
  }
  // One fetch in each of the two rounds, for the single candidate.
  expect(getForm).toHaveBeenCalledTimes(2);
});

it.each([
  ['no columns', { columns: undefined }],
  ['a column and a filter that its author has not finished', { columns: [{}], visibleFilters: [{}] }],
])('open also where the project publishes %s', async (_, published) => {
  // The real definition is the base, and the published values are spread over it last, so that
  // even columns: undefined overwrites the columns that are there.
  const table = await TestBed.inject(PublishedContent).getTable('inspection-table');
  vi.spyOn(ContentClient.prototype, 'getTable').mockResolvedValue({ ...table, ...published } as Table);
  expect((await list('inspection-table')).length).toBeGreaterThan(0);
});

it('offer those who created records in an order', async () => {
  const { filterEntries } = await describeTable('inspection-table');
  const { loader } = filterEntries.find(({ identifier }) => identifier === '_createdBy')!;
  // Set after the table is described, so the first recorded call is the one that getOptions makes.
  const ask = vi.spyOn(UsersClient.prototype, 'query');
  await loader!.getOptions();
  // Only the mention of the field is checked, not the direction of the order.
  expect(ask.mock.calls[0][0]!.stringify()).toContain('username');
});

it('wait for no definitions of forms, which only new records need', async () => {
  const asked = vi.spyOn(ContentClient.prototype, 'queryForms');
  await describeTable('incident-table');
  expect(asked).not.toHaveBeenCalled();
  await TestBed.inject(AddableForms).of('incidents');
  // Shows that the spy does notice the request, without which the expectation before would prove
  // little.
  expect(asked).toHaveBeenCalled();
});

it('keep the place of a filter by claims for who may not list them', async () => {
  const claim = { identifier: 'claims.certificate', label: 'Certificate' };
  const people = await TestBed.inject(PublishedContent).getTable('people');
  vi.spyOn(ContentClient.prototype, 'getTable').mockResolvedValue({ ...people, visibleFilters: [claim] });
  const filters = async () => (await describeTable('people')).filterEntries;
  expect(await filters()).toEqual([expect.not.objectContaining({ isUnavailable: true })]);
  // Refuses just the paths that begin with default-claims and grants all others, so nothing else
  // can make the filter unavailable.
  vi.spyOn(TestBed.inject(Permissions), 'may').mockImplementation((_, path) => path[0] !== 'default-claims');
  // Otherwise a descriptor from the first round, made while the claims could be listed, could be
  // used again.
  TestBed.inject(DataDescriptorAdapterCache).reset();
  // Arrays have to match in length here too, so the entry must stay in its place and carry the
  // mark.
  expect(await filters()).toMatchObject([{ identifier: claim.identifier, isUnavailable: true }]);
});
