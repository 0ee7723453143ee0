/*
 * Runs the loaders that DataLoaderFactory makes against a local test platform. One sign-in and
 * four saved samples serve the whole run, while every test gets its own injector, factory and copy
 * of the project. A table puts the built-in source types through the same steps of listing,
 * searching, exact finding and getting; the tests after it cover superseded searches, external
 * parameters, a change of project and registered factories.
 */
import { TestBed } from '@angular/core/testing';
import {
  AstNode,
  Client,
  ContentClient,
  DataSourceInputType,
  DataSourceType,
  ErrorType,
  ExternalDataSourcesClient,
  FormDataClient,
  NodeType,
  ProjectContentOptions,
  PublishedContent,
  Q,
  QueryOperators,
  TenantClient,
  mergeAstNodes,
} from '@sdk';
import { causeFault, draftSample, project, signIn } from '@sdk/testing/local-platform';
import { LatestTask } from '@library/foundation/latest-task';
import { DataDisplayService } from '../display/data-display-service';
import { DataSourceConfig } from '../sources/data-source-config';
import { defaultUsersSourceConfig, toSourceConfig } from '../sources/to-source-config';
import { BucketLoader } from './bucket-loader';
import { DataLoaderFactory } from './data-loader-factory';

/**
 * Stored in multiText of the samples saved here and required by the Bucket row's filter, which
 * keeps samples of other runs out of the expected lists.
 */
const run = crypto.randomUUID();
/**
 * Chosen up front because the table below is evaluated before beforeAll runs, and its Bucket row
 * already needs the id.
 */
const sampleId = crypto.randomUUID();
let client: Client;
let factory: DataLoaderFactory;
let current: ProjectContentOptions;

beforeAll(async () => {
  ({ client } = await signIn());
  const samples = new FormDataClient(client, { ...project, bucket: 'samples' });
  const save = (text: string, code: string, id?: string) =>
    samples.save(draftSample({ id, text, code, multiText: run }));
  // One after the other: those with the same code keep this order.
  await save('Rust', 'A', sampleId);
  await save('anchor', 'A');
  await save('Buoy', 'B');
  await save('', 'C');
});

beforeEach(() => {
  // A copy, since one test assigns a new projectId; changing the imported object would carry over
  // into later tests.
  current = { ...project };
  const content = new ContentClient(client, new TenantClient(client), current);
  TestBed.configureTestingModule({
    providers: [
      { provide: Client, useValue: client },
      { provide: PublishedContent, useValue: content },
      { provide: ProjectContentOptions, useValue: current },
      { provide: DataDisplayService, useValue: {} },
    ],
  });
  factory = TestBed.inject(DataLoaderFactory);
});

const loaderOf = (config: DataSourceConfig) => factory.create(toSourceConfig(config))!;

const displays = (seeds: { _display: string }[]) => seeds.map((seed) => seed._display);

/**
 * The right side is an Expression node, to be resolved when the query is built. The Bucket row
 * uses it with '$nobody', a variable that no context supplies.
 */
const equalTo = (identifier: string, text: string): AstNode => ({
  type: NodeType.Operator,
  op: QueryOperators.Equal,
  args: [Q.identifier(identifier), { type: NodeType.Expression, value: text }],
});

interface Expected {
  options: string[];
  /** What a search for the text finds. */
  search: [text: string, ...found: string[]];
  /**
   * Equality holds where findBy is set. Company has none, so findAllBy falls back on search and
   * 'crane' finds 'North Cranes'.
   */
  exact: [text: string, ...found: string[]];
  item: [id: string, display: string];
}

/**
 * Takes an expression, not a plain value: "'north'" is a quoted text literal, while '$region' is a
 * variable that stays empty without a context.
 */
const region = (value: string) => ({
  inputs: { region: value, q: '$q' },
  inputArgs: [{ identifier: 'region', isRequired: true }],
});

// In the Bucket row, '-code' lists C, then B, then the two samples with code A in the order they
// were saved. The sample with an empty text appears as 'C', because its display falls back on the
// _id, which is taken from code.
describe.each<[DataSourceConfig, Expected]>([
  [
    {
      type: DataSourceType.Bucket,
      id: 'samples',
      outputs: { _id: 'code', _display: 'text' },
      // What an expression leaves empty is not asked for.
      filter: mergeAstNodes(QueryOperators.And, Q.eq('multiText', run), equalTo('text', '$nobody')),
      sort: '-code',
      findBy: 'code',
    },
    {
      options: ['C', 'Buoy', 'Rust', 'anchor'],
      search: ['ancho', 'anchor'],
      exact: ['A', 'Rust', 'anchor'],
      item: [sampleId, 'Rust'],
    },
  ],
  [
    {
      type: DataSourceType.Collection,
      id: 'sites',
      outputs: { _display: 'name' },
      sort: 'code',
      findBy: 'code',
    },
    {
      options: ['Bridge deck', 'Café & ferry pier', 'West tower'],
      search: ['ferry', 'Café & ferry pier'],
      exact: ['HB-03', 'West tower'],
      item: ['1', 'Bridge deck'],
    },
  ],
  [
    {
      type: DataSourceType.Users,
      outputs: { _id: 'username', _display: '{{fullName}} ({{claims.certificate}})' },
      filter: Q.in('username', ['inspector', 'supervisor']),
      sort: '-fullName',
      findBy: 'email',
    },
    {
      options: ['Sara Söder ()', 'Ivo Ilić (scaffolds)'],
      search: ['scaffolds', 'Ivo Ilić (scaffolds)'],
      exact: ['ivo@harbour-works.example', 'Ivo Ilić (scaffolds)'],
      item: ['supervisor', 'Sara Söder ()'],
    },
  ],
  [
    { type: DataSourceType.Company, outputs: { _display: 'name' }, filter: Q.eq('status', 'Active') },
    {
      options: ['Harbour Works', 'North Cranes'],
      search: ['crane', 'North Cranes'],
      exact: ['crane', 'North Cranes'],
      item: ['1', 'Harbour Works'],
    },
  ],
  [
    { type: DataSourceType.UserClaims, id: 'certificate', outputs: { _display: 'display' } },
    {
      options: ['Scaffolds', 'Cranes', 'First aid'],
      search: ['FF', 'Scaffolds'],
      exact: ['crane', 'Cranes'],
      item: ['first-aid', 'First aid'],
    },
  ],
  [
    { type: DataSourceType.External, id: 'suppliers', outputs: { _display: 'name' }, ...region("'north'") },
    {
      options: ['Ropes & Sons', 'Fjord Timber'],
      search: ['timber', 'Fjord Timber'],
      exact: ['rope', 'Ropes & Sons'],
      item: ['s3', 'Anchor Supplies'],
    },
  ],
])('a source of type $type', (config, { options, search, exact, item }) => {
  it('loads, searches and finds', async () => {
    // Silences the warning that loaders give when findAllBy falls back on search, as the Company
    // and External rows do.
    vi.spyOn(console, 'warn').mockReturnValue();
    const loader = loaderOf(config);
    expect(displays(await loader.getOptions())).toEqual(options);
    const [searched, ...found] = search;
    expect(displays(await loader.search(searched))).toEqual(found);
    const [compared, ...equal] = exact;
    expect(displays(await loader.findAllBy(compared))).toEqual(equal);
    // An empty text has to find nothing; passed on to a search it would set no condition and list
    // unrelated items.
    expect(await loader.findAllBy('')).toEqual([]);
    const [id, display] = item;
    // The Users row passes 'supervisor', a username, since its _id is mapped from that property;
    // the Bucket row passes the record's own id although its _id comes from code.
    expect(await loader.get(id)).toMatchObject({ _display: display });
  });
});

it('lets only the latest search answer', async () => {
  const loader = loaderOf({ type: DataSourceType.Collection, id: 'sites', outputs: { _display: 'name' } });
  const searches = new LatestTask(null);
  const search = (q: string) => searches.run((signal) => loader.search(q, undefined, undefined, signal));
  // Holds the collection's answer back, so that the first search is still under way when the
  // second starts.
  await causeFault('*/collections/sites', { delay: 200 });
  const older = search('tower');
  const newer = search('ferry');
  // Starting the second search aborts the signal of the first. This promise is awaited first so
  // that its rejection has a handler before the newer result is waited for.
  await expect(older).rejects.toMatchObject({ name: 'AbortError' });
  expect(displays(await newer)).toEqual(['Café & ferry pier']);
});

describe('an external source', () => {
  const suppliers = { type: DataSourceType.External, id: 'suppliers', outputs: { _display: 'name' } };

  it('asks for nothing while a required parameter is missing', async () => {
    // With no context '$region' resolves to nothing, getUrlParams leaves the parameter out, and
    // the loader rejects before it calls its client.
    const loader = loaderOf({ ...suppliers, ...region('$region') });
    const missing = {
      message: 'Error loading data. Missing required parameters region',
      type: ErrorType.Validation,
      data: { formError: true },
    };
    await expect(loader.getOptions()).rejects.toMatchObject(missing);
    await expect(loader.search('rope')).rejects.toMatchObject(missing);

    // Here the required parameter is itself the searched text. An empty search then gives an empty
    // list instead of the error, and 'south' is sent as the region.
    const searched = loaderOf({
      ...suppliers,
      inputs: { region: '$q' },
      inputArgs: [{ identifier: 'region', isRequired: true }],
    });
    expect(await searched.search('')).toEqual([]);
    expect(displays(await searched.search('south'))).toEqual(['Anchor Supplies', 'Paint and Tar']);
  });

  it('sends numbers as texts where numbers are declared, and skips items that are nothing', async () => {
    // Both size and count resolve to 2.5, but count has no declared number type and is left out;
    // none is declared a number, yet NaN is not finite and is left out too.
    const loader = loaderOf({
      ...suppliers,
      inputs: { size: 'size', count: 'size', none: 'none' },
      inputArgs: [
        { identifier: 'size', type: DataSourceInputType.Number, isRequired: true },
        { identifier: 'none', type: DataSourceInputType.Number },
      ],
    });
    // The factory constructs the client itself, so the spy sits on the prototype to reach that
    // instance.
    const query = vi.spyOn(ExternalDataSourcesClient.prototype, 'query');
    query.mockResolvedValue([null!, { id: 's1', name: 'Ropes' }]);
    // The null entry is gone, and the remaining item carries its own members together with those
    // of its seed.
    expect(await loader.search('', undefined, { size: 2.5, none: NaN })).toEqual([
      { id: 's1', name: 'Ropes', _id: 's1', _display: 'Ropes' },
    ]);
    // The params object is compared whole, so a stray count or none would fail here.
    expect(query).toHaveBeenCalledWith('suppliers', expect.objectContaining({ params: { size: '2.5' } }));
  });
});

it('follows the application to another project', () => {
  const addressOf = () => {
    // A new loader for each address, because the project is read when a loader is created.
    const loader = loaderOf({ type: DataSourceType.Bucket, id: 'samples' }) as BucketLoader;
    return loader.formDataClient.getDownloadUrl();
  };
  expect(addressOf()).toContain('/projects/harbour/');
  // Changes the very object that was provided, which the factory still refers to.
  current.projectId = 'depot';
  expect(addressOf()).toContain('/projects/depot/');
});

it('makes loaders of named sources, and others in place of its own', () => {
  const weather = { type: DataSourceType.Named, id: 'weather' } as const;
  expect(factory.create(weather)).toBeUndefined();
  const loader = loaderOf({ type: DataSourceType.Company });
  factory.registerNamed('weather', () => loader);
  factory.replace(DataSourceType.Users, () => loader);
  expect(factory.create(weather)).toBe(loader);
  // Users has a built-in loader, so getting the Company loader here shows that the replacement
  // wins.
  expect(factory.create(defaultUsersSourceConfig())).toBe(loader);
  expect(factory.create(undefined)).toBeUndefined();
});
