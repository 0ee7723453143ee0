/*
 * Runs the descriptor service with its real adapters and cache, while loaders, permissions and
 * feature flags are played by the test. `setUp` builds the injector and gives back the service
 * with its mocks, so that a test can deny a permission, let a load fail or count the calls. The
 * first groups check which properties are offered, with which uses, and why others are skipped.
 * The last one checks how loads are shared, aborted and repeated.
 */
import { TestBed } from '@angular/core/testing';
import type { Mock } from 'vitest';
import { provideTranslateService } from '@ngx-translate/core';
import {
  BucketSchema,
  ClaimConfig,
  DataSourceType,
  Definition,
  ErrorType,
  Field,
  FieldType,
  KnRequestError,
  getKnRequestErrorByStatusCode,
  RequestOptions,
} from '@sdk';
import { FeatureFlagProvider } from '@library/foundation/feature-flag-provider';
import { DataDescriptor } from './data-descriptor';
import { DataDescriptorAdapterCache } from './data-descriptor-adapter-cache';
import {
  BucketDataDescriptorAdapterLoader,
  CollectionDataDescriptorAdapterLoader,
  UserDataDescriptorAdapterLoader,
} from './data-descriptor-loaders';
import { DataDescriptorService } from './data-descriptor-service';
import {
  BucketDataDescriptorPermissionController,
  CollectionDataDescriptorPermissionController,
  DataDescriptorPermissionController,
  UserDataDescriptorPermissionController,
} from './permission-controller';

const { Text, Lookup, Choice, Bool } = FieldType;

/**
 * A field that refers to another record. The keys of `outputs` become members of the field, and
 * their values are paths within the record it refers to.
 */
const lookup = (identifier: string, type: DataSourceType, id: string, outputs: object): Field => ({
  type: Lookup,
  identifier,
  label: identifier,
  dataSourceConfig: { type, id, outputs },
});

/**
 * The schemas are made to refer to each other: incidents and visits lead to sites, sites lead to
 * users, and tasks refer to themselves. The output 'gone' of 'site' names a field that sites don't
 * have, and the bucket 'secrets' has no schema here at all.
 */
const schemas: Record<string, BucketSchema> = {
  incidents: {
    bucket: 'incidents',
    fields: [
      { type: FieldType.Section, identifier: 'section' },
      { type: Text, identifier: 'title', label: 'Title', shortLabel: 'Short' },
      { type: FieldType.Link, identifier: 'link', label: 'Link' },
      { type: FieldType.Step, identifier: 'step' },
      lookup('reporter', DataSourceType.Users, '', {
        _id: 'username',
        _display: '{{firstName}} {{lastName}}',
        boss: 'manager.email',
      }),
      lookup('site', DataSourceType.Bucket, 'sites', { name: 'name', keeper: 'keeper.mail', gone: 'gone' }),
      lookup('secret', DataSourceType.Bucket, 'secrets', { name: 'name' }),
      lookup('certificate', DataSourceType.UserClaims, 'c1', { _id: 'id' }),
    ],
    transitions: [
      { source: 'Open', target: 'Review' },
      { source: 'Review', target: 'Closed', result: 'Done' },
    ],
  },
  sites: {
    bucket: 'sites',
    searchableMetaFields: ['_seqId'],
    fields: [
      { type: Text, identifier: 'name', label: 'Name' },
      lookup('keeper', DataSourceType.Users, '', { mail: 'email' }),
    ],
  },
  visits: {
    bucket: 'visits',
    fields: [
      lookup('place', DataSourceType.Bucket, 'sites', { who: '_createdBy._display', mail: 'keeper.mail' }),
      lookup('guest', DataSourceType.Users, '', { firm: 'company._display', boss: 'manager._id' }),
    ],
  },
  tasks: {
    bucket: 'tasks',
    fields: [lookup('up', DataSourceType.Bucket, 'tasks', { _id: 'id', up: 'up', self: 'up.self' })],
  },
};

/**
 * The lookup 'certificate' finds the first claim by its id 'c1'. The second is a Bool without
 * options of its own.
 */
const claims: ClaimConfig[] = [
  {
    id: 'c1',
    type: 'department',
    label: 'Department',
    valueType: Choice,
    options: [{ id: 'a', display: 'A' }],
  },
  { id: 'c2', type: 'driver', label: 'Driver', valueType: Bool },
];

/**
 * The starting point for each test; `setUp` lays the denials of a test over it.
 */
const allowAll: DataDescriptorPermissionController = {
  canLoadSchema: () => true,
  canLoadForms: () => true,
  canLoadUserClaims: () => true,
  canLoadRoles: () => true,
  canLoadHierarchy: () => true,
  canLoadCompanies: () => true,
  canLoadUsers: () => true,
  canLoadCollectionDefinition: () => true,
};

/**
 * Call it once per test and before anything is injected, since it configures the TestBed.
 */
function setUp(denials?: Partial<DataDescriptorPermissionController>) {
  // One object serves all three loader tokens, so a mock counts the calls of whichever adapter
  // makes them. A bucket without a schema gives undefined, as one that doesn't exist.
  const loader = {
    loadSchema: vi.fn(async (bucket: string): Promise<BucketSchema | undefined> => schemas[bucket]),
    loadForms: vi.fn(async () => [
      { identifier: 'f1', label: 'Incident', bucket: 'incidents' },
      { identifier: 'f2', label: 'Site', bucket: 'sites' },
    ]),
    loadUserClaims: vi.fn(async () => claims),
    loadRoles: vi.fn(async () => [{ name: 'Admin', label: 'Runs it' }]),
    loadCollectionDefinition: vi.fn(async (id: string): Promise<Definition> => ({
      identifier: id,
      fields: [
        { type: FieldType.Link, identifier: 'more', label: 'More' },
        { type: Bool, identifier: 'open', label: 'Open', options: [] },
        { type: Text, identifier: 'x' },
      ],
    })),
  };
  // Handed out by reference, so a test can still switch a feature off after `setUp`, as long as
  // nothing has been described yet.
  const features: Record<string, boolean> = { companies: true };
  const permissions = { ...allowAll, ...denials };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: FeatureFlagProvider, useValue: { get: async () => features } },
      { provide: BucketDataDescriptorAdapterLoader, useValue: loader },
      { provide: UserDataDescriptorAdapterLoader, useValue: loader },
      { provide: CollectionDataDescriptorAdapterLoader, useValue: loader },
      { provide: BucketDataDescriptorPermissionController, useValue: permissions },
      { provide: UserDataDescriptorPermissionController, useValue: permissions },
      { provide: CollectionDataDescriptorPermissionController, useValue: permissions },
    ],
  });
  return { service: TestBed.inject(DataDescriptorService), loader, features };
}

/**
 * Lets a row of a table carry its own question, to be asked with or without a signal.
 */
type Describe = (
  service: DataDescriptorService,
  options?: RequestOptions,
) => Promise<DataDescriptor | undefined>;

/**
 * A map keeps the order in which its entries were put in, so the comparisons below check the
 * sorting as well.
 */
const identifiersOf = (descriptor?: DataDescriptor) => [...descriptor!.propertyDescriptorsMap.keys()];
const reasonsOf = (descriptor?: DataDescriptor) =>
  descriptor!.skippedProperties.map(({ identifier, name }) => `${identifier}: ${name}`);

describe('a bucket', () => {
  it('offers its fields and the members of the records that they refer to', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // Only the bucket behind the field 'secret' is denied; the schema of incidents itself has to
    // stay open.
    const { service } = setUp({ canLoadSchema: (bucket) => bucket !== 'secrets' });
    const descriptor = await service.getBucketDataDescriptor('incidents');
    // The filter takes out the metadata, that is 'id' and what starts with an underscore. The
    // section is not offered at all, while the step has two members though it refers to no record.
    expect(identifiersOf(descriptor).filter((identifier) => !/^(id$|_)/.test(identifier))).toEqual([
      'certificate',
      'certificate._display',
      'certificate._id',
      'link',
      'link.type',
      'reporter',
      'reporter._display',
      'reporter._id',
      'reporter.boss',
      'site',
      'site._display',
      'site._id',
      'site.keeper',
      'site.name',
      'step',
      'step._lastCompletedAt',
      'step._lastViewedAt',
      'title',
    ]);
    // The two kinds of absence are told apart: a denied bucket is reported in the descriptor,
    // while an output that leads nowhere is only warned about.
    expect(reasonsOf(descriptor)).toEqual(['secret: No permission for buckets/secrets']);
    expect(warn.mock.calls).toEqual([['MissingSubEntry', 'site.gone']]);

    const { propertyDescriptorsMap: map } = descriptor!;
    // The short label wins over 'Title', and the display adds the identifier in brackets.
    expect(map.get('title')).toMatchObject({ label: 'Short', display: 'Short (title)', icon: 'text' });
    // Only targets of transitions count, so 'Open', which is merely a source, is no option.
    expect(map.get('_state')).toMatchObject({
      type: Choice,
      options: ['Review', 'Closed'].map((text) => ({ identifier: text, name: text })),
    });
    // The form f2 writes to sites and must not turn up here.
    expect(map.get('_definitionIdentifier')!.options).toEqual([{ identifier: 'f1', name: 'Incident' }]);
    expect(map.get('certificate._id')!.options).toEqual([{ identifier: 'a', name: 'A' }]);
    expect(map.get('reporter.boss')!.type).toBe(FieldType.Email);
    // Goes through two references: 'keeper.mail' leads to the lookup in sites, whose 'mail' is the
    // email of a user. The type of that last property has to come back up.
    expect(map.get('site.keeper')!.type).toBe(FieldType.Email);
  });

  it('says what may be done with each property', async () => {
    const { service } = setUp();
    vi.spyOn(console, 'warn').mockReturnValue();
    const { propertyDescriptorsMap: map, isSearchable } =
      (await service.getBucketDataDescriptor('incidents'))!;
    // Puts the allowed uses and the operators in one line. A property without any use starts with
    // its operators, and 'none' stands for missing operators.
    const usesOf = (identifier: string) => {
      const { asDisplay, asSort, asStaticFilter, asInputFilter, operators } = map.get(identifier)!;
      const uses = { display: asDisplay, sort: asSort, static: asStaticFilter, input: asInputFilter };
      const allowed = Object.entries(uses).flatMap(([use, isAllowed]) => (isAllowed ? [use] : []));
      return [...allowed, operators?.join() ?? 'none'].join(' ');
    };
    // No field of incidents is marked as searchable, and the schema names no meta fields for the
    // search.
    expect(isSearchable).toBe(false);
    const identifiers = [
      'title',
      'link',
      'link.type',
      'step._lastViewedAt',
      'reporter._id',
      'reporter._display',
      '_createdBy',
      '_createdAt',
      '_rev',
    ];
    // The plain field 'title' can be a static filter, but 'reporter._id' can't, because the
    // reference 'reporter' stands for it.
    expect(identifiers.map((identifier) => `${identifier}: ${usesOf(identifier)}`)).toEqual([
      'title: display sort static eq,ne,in',
      'link: display none',
      'link.type: input eq,ne,in',
      'step._lastViewedAt: none',
      'reporter._id: display sort eq,ne,in',
      'reporter._display: eq,ne,in',
      '_createdBy: display sort static input eq,ne,in',
      '_createdAt: display sort static input eq,ne,lt,le,gt,ge',
      '_rev: eq,ne,in',
    ]);
  });

  it('builds and loads only what is requested', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const { service, loader } = setUp();
    // Asks for a member, for a reference without its members and for something unknown.
    const some = await service.getBucketDataDescriptor('incidents', [
      'site.name',
      'certificate',
      'nothing.at',
    ]);
    // The parent 'site' comes along with its member, whereas 'certificate' brings no members that
    // nobody asked for.
    expect(identifiersOf(some)).toEqual(['certificate', 'site', 'site.name']);
    // An unknown path is reported together with its parent, as both belong to the expanded
    // request.
    expect(reasonsOf(some)).toEqual(['nothing: Unknown property', 'nothing.at: Unknown property']);
    // The schema of secrets stays untouched, and neither forms nor claims are needed: no requested
    // property takes its options from them. There is no warning either, because 'site.gone' is not
    // even looked at.
    expect(loader.loadSchema.mock.calls.map(([bucket]) => bucket)).toEqual(['incidents', 'sites']);
    expect(loader.loadForms).not.toHaveBeenCalled();
    expect(loader.loadUserClaims).not.toHaveBeenCalled();
    expect(warn).not.toHaveBeenCalled();
  });

  it.each([
    ['visits', ['guest.boss', 'guest.firm', 'place.mail', 'place.who']],
    ['incidents', ['site.keeper']],
    ['tasks', ['up.up.up']],
  ])(
    'describes each property of %s as with all others when it is requested alone',
    async (bucket, deepest) => {
      vi.spyOn(console, 'warn').mockReturnValue();
      const { service } = setUp();
      const { propertyDescriptors: all } = (await service.getBucketDataDescriptor(bucket))!;
      // Makes sure that the loop below reaches the deep paths; it would pass without them if they
      // were missing from the full descriptor.
      expect(all.map(({ identifier }) => identifier)).toEqual(expect.arrayContaining(deepest));
      for (const property of all) {
        const { identifier } = property;
        const alone = await service.getBucketDataDescriptor(bucket, [identifier]);
        // The identifier is given as a message, so that a failure tells which property differs.
        expect(alone!.propertyDescriptorsMap.get(identifier), identifier).toEqual(property);
      }
    },
  );

  it('follows references four levels down, also in a ring', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const { service } = setUp();
    // All members called 'up' are picked, the field itself included.
    const ups = identifiersOf(await service.getBucketDataDescriptor('tasks')).filter((path) =>
      path.endsWith('up'),
    );
    // The field is the first level and four more follow, then the ring is cut. Without such an
    // end, a bucket that refers to itself would never be done.
    expect(ups).toEqual(['up', 'up.up', 'up.up.up', 'up.up.up.up', 'up.up.up.up.up']);
    // The output 'self' points to 'up.self', which is itself one level further down, so it never
    // arrives at a field.
    expect(warn).toHaveBeenCalledWith('MissingSubEntry', 'up.self');
  });

  it('hides what the user may not load', async () => {
    const { service, loader } = setUp({
      canLoadSchema: (bucket) => bucket === 'sites',
      canLoadForms: () => false,
      canLoadUserClaims: () => false,
    });
    // Only the three properties whose options come from forms are affected; the rest of the bucket
    // stays available.
    expect(reasonsOf(await service.getBucketDataDescriptor('sites'))).toEqual([
      '_definitionIdentifier: No permission for /forms',
      '_parent.bucket: No permission for /forms',
      '_parent.definitionIdentifier: No permission for /forms',
    ]);
    // For the bucket itself a denial gives an empty descriptor with one reason, not undefined as
    // for a bucket that doesn't exist.
    const denied = await service.getBucketDataDescriptor('tasks');
    expect([identifiersOf(denied), reasonsOf(denied)]).toEqual([
      [],
      ['schema: No permission for buckets/tasks'],
    ]);
    // The permission is asked before the load, so the schema of tasks was never requested.
    expect(loader.loadSchema.mock.calls.map(([bucket]) => bucket)).toEqual(['sites']);
  });

  it.each([404, 403])(
    'keeps its other properties when the bucket behind one answers with %i',
    async (status) => {
      const { service, loader } = setUp();
      vi.spyOn(console, 'warn').mockReturnValue();
      // Only sites fails. The schema of incidents still loads, so the failure hits a reference and
      // not the bucket that was asked for.
      loader.loadSchema.mockImplementation(async (bucket) => {
        if (bucket === 'sites') throw getKnRequestErrorByStatusCode(status);
        return schemas[bucket];
      });
      const descriptor = await service.getBucketDataDescriptor('incidents', ['title', 'site.name']);
      expect(identifiersOf(descriptor)).toEqual(['title']);
      // Both statuses give the same reason, and 'title' is described as if nothing had happened.
      expect(reasonsOf(descriptor)[0]).toBe('site: error loading schema sites');
    },
  );

  it('gives nothing when it does not exist', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // The loader answers with undefined for 'x', so this is an empty answer and not a failed
    // request.
    expect(await setUp().service.getBucketDataDescriptor('x')).toBeUndefined();
    expect(warn).toHaveBeenCalledWith('BucketDataDescriptorAdapter - bucket x not found');
  });
});

describe('the users', () => {
  it('offer their properties and claims', async () => {
    const { service } = setUp();
    const descriptor = await service.getUserDataDescriptor();
    // The last two of the 28 are the claims. They stand behind 'username', so they are not sorted
    // in among the other properties.
    expect(descriptor.propertyDescriptors).toHaveLength(28);
    expect(identifiersOf(descriptor).slice(-3)).toEqual(['username', 'claims.department', 'claims.driver']);
    const map = descriptor.propertyDescriptorsMap;
    const optionsOf = (identifier: string) =>
      map.get(identifier)!.options?.map((option) => option.identifier);
    expect(optionsOf('isExternal')).toEqual(['false', 'true']);
    // The claim brings no options, so these two come from the rules for Bool.
    expect(optionsOf('claims.driver')).toEqual(['true', 'false']);
    expect(optionsOf('claims.department')).toEqual(['a']);
    // The name of a role serves as its identifier, and its label is added in brackets.
    expect(map.get('roles')!.options).toEqual([{ identifier: 'Admin', name: 'Admin (Runs it)' }]);
    expect(map.get('status')!.operators).toEqual(['eq', 'ne']);
    expect(map.get('units')).toMatchObject({ asDisplay: false, asInputFilter: true, operators: ['descs'] });
    // A reference to users offers no options of its own; its values come from the source in
    // `sourceConfig`.
    expect(map.get('manager')).toMatchObject({
      asSort: false,
      asInputFilter: true,
      icon: 'user',
      sourceConfig: { type: DataSourceType.Users },
      options: undefined,
    });
    expect(map.get('company')!.sourceConfig).toMatchObject({
      type: DataSourceType.Company,
      mappingsTo: { _id: { from: 'id' }, _display: { from: 'name' } },
    });
  });

  it('offer only what is requested, allowed and switched on', async () => {
    const { service, features } = setUp({ canLoadRoles: () => false, canLoadUsers: () => false });
    // Has to happen before the first descriptor is asked for.
    features['companies'] = false;
    const identifiers = ['claims.department', 'claims.size', 'company.name', 'roles', 'manager.email'];
    const descriptor = await service.getUserDataDescriptor(identifiers);
    // The manager stays although users may not be loaded; it only loses its use as an input
    // filter, which is checked next.
    expect(identifiersOf(descriptor)).toEqual(['manager', 'manager.email', 'claims.department']);
    expect(descriptor.propertyDescriptorsMap.get('manager')!.asInputFilter).toBe(false);
    // Each reason names its own cause. The last entry arises because 'claims.size' also brings its
    // parent 'claims' into the request, and no property has that name.
    expect(reasonsOf(descriptor)).toEqual([
      'company.name: Company feature not enabled',
      'roles: No permission for /roles',
      "claims.size: Users claim 'size' not found",
      'claims: Unknown property',
    ]);
    expect(reasonsOf(await service.getCompanyDataDescriptor())).toEqual([
      'Company: Company feature not enabled',
    ]);
  });
});

it('describes companies and collections', async () => {
  const { service } = setUp();
  // The claims are missing on purpose, as the adapter filters them out.
  expect(identifiersOf(await service.getCompanyDataDescriptor())).toEqual(['id', 'name', 'status']);
  const collection = await service.getCollectionDataDescriptor('cities', ['_title', 'more', 'open']);
  expect(identifiersOf(collection)).toEqual(['_title', 'more', 'open']);
  // In a collection a link can't be displayed, whereas the link of a bucket above can.
  expect(collection!.propertyDescriptorsMap.get('more')!.asDisplay).toBe(false);
  // The loader gives this Bool an empty list of options, and the two values of the rules take its
  // place.
  expect(collection!.propertyDescriptorsMap.get('open')!.options).toHaveLength(2);
});

describe('loads', () => {
  // Each row asks for just enough to set off its load: 'certificate._id', for example, needs the
  // claims for its options, while 'certificate' alone would not.
  it.each<['loadForms' | 'loadRoles' | 'loadUserClaims' | 'loadCollectionDefinition', Describe]>([
    [
      'loadForms',
      (service, options) => service.getBucketDataDescriptor('incidents', ['_definitionIdentifier'], options),
    ],
    ['loadRoles', (service, options) => service.getUserDataDescriptor(['roles'], options)],
    [
      'loadUserClaims',
      (service, options) => service.getBucketDataDescriptor('incidents', ['certificate._id'], options),
    ],
    [
      'loadCollectionDefinition',
      (service, options) => service.getCollectionDataDescriptor('c', undefined, options),
    ],
  ])('end when the last one who waits has left: %s', async (name, ask) => {
    const { service, loader } = setUp();
    const [leaving, asked] = [new AbortController(), Promise.withResolvers<AbortSignal>()];
    // The first load never answers and only gives away its signal. The options are the last
    // argument of each loader, also where an id comes first.
    (loader[name] as Mock).mockImplementationOnce((...options) => {
      asked.resolve(options.at(-1).signal);
      return new Promise(() => undefined);
    });
    // An AbortController has a `signal` and so passes as request options. The expectation is
    // attached before the abort, so that the rejection finds its handler.
    const left = expect(ask(service, leaving)).rejects.toThrow('aborted');
    // Waits until the loader has really been called; only then is there a running request that can
    // be aborted.
    const request = await asked.promise;
    leaving.abort();
    await left;
    // Nobody else waits for this load, so the abort of its single caller reaches the request.
    expect(request.aborted).toBe(true);
    // The mock was replaced for one call only. A second caller must get a new load and not join
    // the aborted one.
    expect(await ask(service)).toBeDefined();
  });

  it('are shared until the main area is entered again', async () => {
    const { service, loader } = setUp();
    // Both ask before the first answer is there, so the second has to join a load that is still
    // running.
    await Promise.all([service.getBucketDataDescriptor('sites'), service.getBucketDataDescriptor('sites')]);
    expect(loader.loadSchema).toHaveBeenCalledTimes(1);
    TestBed.inject(DataDescriptorAdapterCache).reset();
    await service.getBucketDataDescriptor('sites');
    expect(loader.loadSchema).toHaveBeenCalledTimes(2);
  });

  // A lost connection, a 503 and a 408 say nothing lasting about the resource, so such a failure
  // must not stay in the cache.
  it.each([
    new KnRequestError('offline', ErrorType.Connection),
    getKnRequestErrorByStatusCode(503),
    getKnRequestErrorByStatusCode(408),
  ])('are tried again after: %s', async (failure) => {
    const { service, loader } = setUp();
    loader.loadSchema.mockRejectedValueOnce(failure);
    // Expects the very same error object: the failure of the main schema reaches the caller
    // unchanged.
    await expect(service.getBucketDataDescriptor('sites')).rejects.toBe(failure);
    expect(await service.getBucketDataDescriptor('sites')).toBeDefined();
  });

  it('are not repeated after a refusal', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    vi.spyOn(console, 'warn').mockReturnValue();
    const { service, loader } = setUp();
    const refusal = getKnRequestErrorByStatusCode(403);
    // Only the first call is refused; a second one would find the collection. That the second
    // answer is undefined too shows that the refusal was kept.
    loader.loadCollectionDefinition.mockRejectedValueOnce(refusal);
    expect(await service.getCollectionDataDescriptor('cities')).toBeUndefined();
    expect(await service.getCollectionDataDescriptor('cities')).toBeUndefined();
    // The second question was answered from the cache, without another request.
    expect(loader.loadCollectionDefinition).toHaveBeenCalledTimes(1);
  });
});
