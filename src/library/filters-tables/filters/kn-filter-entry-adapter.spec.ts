/*
 * Checks how a property of a data descriptor becomes a filter, and which query that filter then
 * asks. The table runs each property through the descriptor adapter, the entry adapter that it
 * injects and the node adapter, and compares the resulting query text. The tests after it look at
 * instants and at properties without a filter. The last block calls the entry adapter directly, to
 * set its config freely.
 */
import { TestBed } from '@angular/core/testing';
import { FieldType, Q, Query, QueryOperators } from '@sdk';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import type { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import type { DataLoader } from '@library/data/loaders/data-loader';
import { SourceConfig } from '@library/data/sources/source-config';
import { defaultCompanySourceConfig, defaultUsersSourceConfig } from '@library/data/sources/to-source-config';
import { FilterType } from '@library/foundation/filters/filter-type';
import type { FilterEntry, FilterValue } from './filter-entry';
import { FilterEntryAdapter, FilterEntryAdapterConfig } from './filter-entry-adapter';
import { KnFilterAstNodeAdapter } from './kn-filter-ast-node-adapter';
import { KnFilterEntryAdapter } from './kn-filter-entry-adapter';
import { KnFilterEntryDataDescriptorAdapter } from './kn-filter-entry-data-descriptor-adapter';

const { Bucket, Users, Company, Collection } = DataDescriptorType;
const options = ['a', 'b'].map((identifier) => ({ identifier, name: identifier.toUpperCase() }));
/** Every source has a loader, which names it. */
const dataLoaderFactory = {
  // No source means no loader, so an option filter over plain options is tested without one and
  // asks "in" unless its operator is set.
  create: (sourceConfig?: SourceConfig | null) =>
    sourceConfig ? ({ sourceConfig } as DataLoader) : undefined,
};

// The descriptor adapter injects this token as it is constructed, so filterOf can't work before
// this has run.
beforeEach(() =>
  TestBed.configureTestingModule({
    providers: [{ provide: FilterEntryAdapter, useClass: KnFilterEntryAdapter }],
  }),
);

function filterOf(descriptorType: DataDescriptorType, property: Partial<DataPropertyDescriptor>) {
  // The adapter calls inject in a field initializer, which throws outside an injection context.
  const adapter = TestBed.runInInjectionContext(() => new KnFilterEntryDataDescriptorAdapter());
  // The property comes last, so a test can switch asInputFilter off again.
  const descriptorProperty = { asInputFilter: true, label: 'X', ...property } as DataPropertyDescriptor;
  return adapter.transform({ descriptorType, descriptorProperty, dataLoaderFactory });
}

function queryOf(entry: FilterEntry, value: FilterValue): string {
  const nodes = new KnFilterAstNodeAdapter().transform(value, entry);
  // Each node gets a query of its own, so a filter that asked two things would show as two texts
  // joined by "&".
  return nodes.map((node) => new Query().fromAst(node).stringify()).join('&');
}

const users = defaultUsersSourceConfig();
/**
 * Takes the remaining fields from the company source, so that just the type and the id have to be
 * given.
 */
const items = { ...defaultCompanySourceConfig(), type: Collection, id: 'cranes' } as SourceConfig;
const seeds = [{ _id: '7', _display: 'Seven' }];
const unit = { id: 'u1', label: 'Site', path: [{ id: 'u1', label: 'Site' }] };

it.each<[string, keyof typeof FieldType, Partial<DataPropertyDescriptor>, FilterType, FilterValue, string]>([
  [Bucket, 'Choice', { sourceConfig: items }, FilterType.DataSeedArray, seeds, 'in(x._id,(7))'],
  [
    Bucket,
    'Choice',
    { identifier: 'x._id', sourceConfig: items },
    FilterType.DataSeedArray,
    seeds,
    'in(x._id,(7))',
  ],
  [Bucket, 'Choice', { options }, FilterType.OptionArray, options, 'in(x,(a,b))'],
  [Bucket, 'MultiChoice', { options }, FilterType.OptionArray, options, 'contains(x,(a,b))'],
  [Bucket, 'MultiChoice', { sourceConfig: items }, FilterType.DataSeedArray, seeds, 'contains(x._id,(7))'],
  [Bucket, 'Text', { identifier: '_createdBy' }, FilterType.User, seeds, 'in(_createdBy,(7))'],
  [Bucket, 'Bool', {}, FilterType.Bool, 'true', 'eq(x,bool:true)'],
  [Bucket, 'DateTime', {}, FilterType.DatetimeRange, { from: '2024-03-01' }, 'ge(x,2024-03-01)'],
  [Collection, 'Choice', { options }, FilterType.Choice, 'a', 'in(x,(a))'],
  [Users, 'Text', { identifier: 'company' }, FilterType.Company, seeds, 'in(company.id,(7))'],
  [Users, 'TextArray', { identifier: 'units' }, FilterType.HierarchyUnit, unit, 'descs(units,u1)'],
  [Users, 'Choice', { identifier: 'status' }, FilterType.UserStatus, 'Active', 'eq(isActive,bool:true)'],
  [
    Company,
    'Choice',
    { identifier: 'claims.x', options },
    FilterType.OptionArray,
    options,
    'in(claims.x,(a,b))',
  ],
])('filters the %s property of type %s %o by a %s', (kind, type, property, filterType, value, query) => {
  // The identifier x is a default that a row can replace, as _createdBy does.
  const entry = filterOf(kind as DataDescriptorType, {
    identifier: 'x',
    type: FieldType[type],
    ...property,
  });
  // The type is compared first because the query depends on it: a wrong type is easier to read
  // than the odd query that follows from it.
  expect(entry.type).toBe(filterType);
  expect(queryOf(entry, value)).toBe(query);
});

it('takes the times of users for instants, and no others of theirs', () => {
  const isInstant = (identifier: string) =>
    filterOf(Users, { identifier, type: FieldType.DateTime }).holdsInstants;
  // createdAt is one of the times listed in the descriptor adapter. A claim isn't, even though its
  // field type is DateTime as well.
  expect(['createdAt', 'claims.birth'].map(isInstant)).toEqual([true, false]);
});

it('offers no filter on a property that has none, and says why', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const unavailable = { identifier: 'x', label: 'X', isUnavailable: true };
  const hidden = filterOf(Bucket, { identifier: 'x', type: FieldType.Text, asInputFilter: false });
  expect(hidden).toMatchObject(unavailable);
  // Has to stand before the next filterOf, which does warn. A property that isn't meant as a
  // filter is passed over silently.
  expect(warn).not.toHaveBeenCalled();
  // This property does ask for a filter, but its type has none. The error thrown for it is caught,
  // logged as a warning and answered with an unavailable filter.
  expect(filterOf(Bucket, { identifier: 'x', type: FieldType.Signature })).toMatchObject(unavailable);
  expect(warn).toHaveBeenCalledWith(
    'KnFilterEntryDataDescriptorAdapter: property type Signature not recognized',
  );
  warn.mockRestore();
});

describe('a filter of a given type', () => {
  // No injection context is needed here, since the entry adapter gets all it uses through its
  // config.
  const transform = (type: FilterType, more?: Partial<FilterEntryAdapterConfig>) =>
    new KnFilterEntryAdapter().transform({ type, identifier: 'x', label: 'X', dataLoaderFactory, ...more });

  it('offers users of the named roles, unless its source is filtered already', () => {
    const visibleFilterDescriptor = { identifier: 'x', roles: ['Inspector'], sort: '-lastName' };
    const sourceOf = (source?: SourceConfig) =>
      transform(FilterType.User, { source, visibleFilterDescriptor }).loader!.sourceConfig;
    // Without a source the default one for users is taken, then sorted and filtered by the roles.
    expect(sourceOf()).toEqual({ ...users, sort: '-lastName', filter: Q.contains('roles', ['Inspector']) });
    const filter = Q.eq('isExternal', false);
    // The filter that the source brought must stay as it was, with no roles mixed in.
    expect(sourceOf({ ...users, filter })).toMatchObject({ filter });
  });

  it('offers yes and no, and only options that the screen’s own filter leaves', () => {
    // Options a and b are no pair of true and false, so they are replaced. Without a translate
    // service the plain texts Yes and No are used.
    expect(transform(FilterType.Bool, { options }).options!.map(({ name }) => name)).toEqual(['Yes', 'No']);
    expect(transform(FilterType.Choice, { options, staticFilter: Q.eq('x', 'a') }).options).toEqual([
      options[0],
    ]);
    // The static filter holds a real boolean while the options are identified by texts, and still
    // one of the two must be left.
    expect(transform(FilterType.Bool, { staticFilter: Q.eq('x', true) }).options).toHaveLength(1);
  });

  it('is refused without what it needs', () => {
    const error = vi.spyOn(console, 'error').mockReturnValue();
    expect(transform(FilterType.Choice).isUnavailable).toBe(true);
    // Without a factory no loader can be made, even though a filter for users has a default
    // source.
    expect(transform(FilterType.User, { dataLoaderFactory: undefined }).isUnavailable).toBe(true);
    // Each refusal logs a single text, so flattening the calls gives the messages in order.
    expect(error.mock.calls.flat()).toEqual([
      'KnFilterEntryAdapter [x] - no Options provided for filter Choice',
      'KnFilterEntryAdapter [x] - no FilterLoader provided for filter User',
    ]);
    error.mockRestore();
  });

  it('asks as its definition says', () => {
    const visibleFilterDescriptor = {
      identifier: 'x',
      label: 'Title',
      queryIdentifier: 'title',
      queryOperator: QueryOperators.Contains,
    };
    const entry = transform(FilterType.Text, { visibleFilterDescriptor });
    // The descriptor wins on all counts: Title over the label X, title over the identifier x, and
    // "contains" over the usual "eq" of a text.
    expect([entry.label, queryOf(entry, 'abc')]).toEqual(['Title', 'contains(title,abc)']);
  });
});
