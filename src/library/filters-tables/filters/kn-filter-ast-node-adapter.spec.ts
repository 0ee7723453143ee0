/*
 * Checks the text of the queries that filter values turn into, and which fixed options remain
 * beside the filter of a screen; neither needs a server. The adapter turns a value into a list of
 * nodes, which queryOf writes out and joins, so a value that asks for nothing gives an empty text.
 * Times of submissions have their own cases, because their bounds depend on the device's clock.
 */
import { DataSeed, FieldType, Q, Query, QueryOperators } from '@sdk';
import { describeInTimeZones } from '@sdk/testing/time-zones';
import { FilterType } from '@library/foundation/filters/filter-type';
import type { DataLoader } from '@library/data/loaders/data-loader';
import type { FilterEntry, FilterValue } from './filter-entry';
import { KnFilterAstNodeAdapter } from './kn-filter-ast-node-adapter';
import { restrictStaticFilterOptions } from './restrict-static-filter-options';

function queryOf(value: FilterValue, entry: Partial<FilterEntry>): string {
  const nodes = new KnFilterAstNodeAdapter().transform(value, {
    identifier: 'x',
    label: '',
    ...entry,
  } as FilterEntry);
  // Each node gets a query of its own, so a range from 5 to 10 reads
  // ge(x,number:5)&le(x,number:10). Decoding keeps the expected texts readable.
  return decodeURIComponent(nodes.map((node) => new Query().fromAst(node).stringify()).join('&'));
}

/**
 * Ids may be numbers, and the query keeps the type: 42 is written as number:42, ann as plain text.
 */
const seed = (_id: string | number): DataSeed => ({ _id, _display: `The ${_id}` });
const options = ['a', 'b'].map((identifier) => ({ identifier, name: identifier.toUpperCase() }));
const unit = { id: 'u1', label: 'Site', path: [{ id: 'u1', label: 'Site' }] };
const noon = { value: '2024-03-01T11:00:00.000+00:00', tz: 'Europe/Rome' };

// NaN, a null end, an empty zoned value and an unknown status ask for nothing, whereas 0 is a real
// bound. An upper end with a time runs through its minute, so 11:00:00.000 becomes 11:00:59.999.
// By day, a DatetimeRange up to 2024-02-29 asks up to 2024-03-01: as text, that sorts after every
// time on the 29th and before 2024-03-01T00:00:00.
it.each<[keyof typeof FilterType, FilterValue, string, Partial<FilterEntry>?]>([
  ['Text', 'abc', 'eq(x,abc)'],
  ['Text', 'abc', 'contains(y.z,abc)', { queryIdentifier: 'y.z', queryOperator: QueryOperators.Contains }],
  ['TextArray', ['abc'], 'contains(x,(abc))'],
  ['Number', 5, 'eq(x,number:5)'],
  ['Number', NaN, ''],
  ['NumberRange', { from: 0 }, 'ge(x,number:0)'],
  ['NumberRange', { from: 5, to: 10 }, 'ge(x,number:5)&le(x,number:10)'],
  ['NumberRange', { from: null }, ''],
  ['Cost', { amount: 1050, currency: 'AUD' }, 'eq(x,number:1050)'],
  ['Bool', 'true', 'eq(x,bool:true)'],
  ['Bool', 'false', 'eq(x,bool:false)'],
  ['Choice', 'a', 'in(x,(a))'],
  ['OptionArray', options, 'in(x,(a,b))'],
  ['OptionArray', options, 'contains(x,(a,b))', { loader: {} as DataLoader }],
  ['DataSeed', seed(42), 'in(x,(number:42))'],
  ['User', [seed('ann'), seed('bo')], 'in(x,(ann,bo))'],
  ['HierarchyUnit', unit, 'descs(x.id,u1)', { queryIdentifier: 'x.id' }],
  ['UserStatus', 'Active', 'eq(isActive,bool:true)'],
  ['UserStatus', 'Pending', 'eq(isActive,bool:false)&hasnt(lastActivationReason)'],
  ['UserStatus', 'Inactive', 'eq(isActive,bool:false)&has(lastActivationReason)'],
  ['UserStatus', 'Gone', ''],
  ['DatetimeRange', { to: '2024-02-29' }, 'le(x,2024-03-01)', { inputType: FieldType.Date }],
  ['DatetimeRange', { to: '2024-02-29T10:00:00' }, 'le(x,2024-02-29T10:00:59)'],
  ['TimeRange', { to: '14:55' }, 'le(x,14:55:59)'],
  ['DateRange', { to: '2024-02-29' }, 'le(x,2024-02-29)'],
  ['ZonedDatetime', noon, `eq(x,${noon.value})`],
  [
    'ZonedDatetimeRange',
    { from: { value: '', tz: 'Europe/Rome' }, to: noon },
    'le(x,2024-03-01T11:00:59.999+00:00)',
  ],
])('asks by a %s of %o for %s', (type, value, query, entry) => {
  expect(queryOf(value, { type: FilterType[type], ...entry })).toBe(query);
});

describeInTimeZones('times of submissions', () => {
  const instant = (time: string) => new Date(time).toISOString().replace('Z', '+00:00');

  it('are asked for as the instants that the device’s clock shows', () => {
    // No holdsInstants is set, so the identifier alone makes this a time of submission.
    const entry = { type: FilterType.DatetimeRange, identifier: '_createdAt' };
    expect(queryOf({ from: '2024-03-31T07:30:00', to: '2024-03-31T08:00:00' }, entry)).toBe(
      `ge(_createdAt,${instant('2024-03-31T07:30')})&le(_createdAt,${instant('2024-03-31T08:00:59.999')})`,
    );
    // One day at both ends spans from its midnight to 23:59:59.999 on the device's clock.
    const byDay = { from: '2024-03-31', to: '2024-03-31' };
    expect(queryOf(byDay, { ...entry, inputType: FieldType.Date })).toBe(
      `ge(_createdAt,${instant('2024-03-31T00:00')})&le(_createdAt,${instant('2024-03-31T23:59:59.999')})`,
    );
  });
});

describe('options beside the fixed filter of a screen', () => {
  const { eq, ne, and, or, not } = Q;
  // The word in is reserved and cannot name a variable, so it is not destructured with the others.
  const isIn = Q.in;

  // An option goes only if the filter rules it out whatever the other fields hold. With
  // not(and(status a, other x)), a record with status a still passes when other is not x, so a
  // stays. The boolean true keeps the option whose text is true.
  const cases: [Q, string][] = [
    [and(isIn('status', ['a', 'b']), ne('status', 'b')), 'a'],
    [or(eq('status', 'a'), eq('status', 'true')), 'a true'],
    [eq('status', true), 'true'],
    [not(eq('status', 'a')), 'b true'],
    [eq('other', 'x'), 'a b true'],
    [not(eq('other', 'x')), 'a b true'],
    [not(and(eq('status', 'a'), eq('other', 'x'))), 'a b true'],
    [or(eq('status', 'a'), eq('other', 'x')), 'a b true'],
  ];
  // The query is written out only to name the case.
  it.each(cases.map(([filter, left]) => ({ filter, left, query: filter.stringify() })))(
    '$query leaves $left',
    ({ filter, left }) => {
      expect(restrictStaticFilterOptions('status', ['a', 'b', 'true'], filter).join(' ')).toBe(left);
    },
  );
});
