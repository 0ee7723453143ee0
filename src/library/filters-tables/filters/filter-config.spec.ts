/*
 * Runs FilterConfig with its default serializer and query adapter, from registering entries to
 * turning values into queries and address parameters. The cases centre on what must not get lost:
 * text that no filter can read or apply stays in the values, is written back unchanged and is
 * reported as unapplied, while the query leaves it out.
 */
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { FilterType } from '@library/foundation/filters/filter-type';
import { FilterConfig } from './filter-config';
import { unavailableFilter } from './filter-entry';

const { Text, Number } = FilterType;
const units = {} as HierarchyUnitLoader;

it('asks for all values that are set, in the order of its filters', () => {
  const entries = [{ type: Text, identifier: 'name', label: 'Name' }];
  const manager = new FilterConfig(entries, units);
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  manager.add({ type: Number, identifier: 'floor', label: 'Floor' });
  // The identifier is taken, so the first entry stays and this one only causes a warning.
  manager.add({ type: Number, identifier: 'name', label: 'Name again' });
  manager.add(null);
  expect(entries.map(({ label }) => label)).toEqual(['Name', 'Floor']);
  expect(warn.mock.calls.flat()).toEqual([
    "FilterConfig: identifier 'name' already registered",
    'FilterConfig: Null entry, add skipped',
  ]);
  warn.mockRestore();

  const values = { floor: 2, name: 'Ann', other: 'x' };
  // The order follows the entries, not the record, where floor comes first. No entry knows other,
  // so it is missing here but survives serializing.
  expect(manager.toQuery(values).stringify()).toBe('and(eq(name,Ann),eq(floor,number:2))');
  expect(manager.serializeAll(values)).toEqual({ name: 'Ann', floor: '2', other: 'x' });
  // Zero and empty text count as not set, so no condition arises.
  expect(manager.toQuery({ floor: 0, name: '' }).stringify()).toBe('');
  expect(manager.toAstNode(undefined)).toBeUndefined();
  manager.remove('name');
  expect(manager.toQuery(values).stringify()).toBe('and(eq(floor,number:2))');
});

it('keeps what an address asks for and it cannot apply, and says so', async () => {
  const entries = [
    { type: Number, identifier: 'floor', label: 'Floor' },
    { type: FilterType.NumberRange, identifier: 'age', label: 'Age' },
    { type: FilterType.Bool, identifier: 'isOpen', label: 'Open' },
    { type: Text, identifier: 'name', label: 'Name' },
    unavailableFilter('licence', 'Licence'),
  ];
  const manager = new FilterConfig(entries, units);
  // The name constructor is inherited by plain objects; it is kept only because withUnread looks
  // at own properties.
  const params = {
    floor: 'top',
    age: '5,old',
    isOpen: 'perhaps',
    name: 'Ann',
    licence: 'B',
    gone: 'x',
    constructor: '1',
  };
  const values = manager.readAll(params);
  expect(await manager.deserializeAll(params)).toEqual(values);
  expect(manager.serializeAll(values)).toEqual(params);
  expect(manager.toQuery(values).stringify()).toBe('and(eq(name,Ann))');
  // Open and Licence come first since the serializer keeps their text; withUnread appends the
  // others in the order of the address.
  expect(manager.unappliedOf(values).map(({ label, text }) => `${label} ${text}`)).toEqual([
    'Open perhaps',
    'Licence B',
    'Floor top',
    'Age 5,old',
    'gone x',
    'constructor 1',
  ]);
});

it('does not apply the text of a filter that has become known since it was read', () => {
  const manager = new FilterConfig([], units);
  // Without an entry for site, its text is kept as a bare string; the entry added next holds
  // records, so that string must not become a condition.
  const values = manager.readAll({ site: '1' });
  manager.add({ type: FilterType.DataSeedArray, identifier: 'site', label: 'Site' });
  expect(manager.unappliedOf(values)).toEqual([{ identifier: 'site', label: 'Site', text: '1' }]);
  expect(manager.toAstNode(values)).toBeUndefined();
});

it('cleans the record itself of what has no value', () => {
  const values = { gone: null, missing: undefined, empty: '', none: [] };
  expect(new FilterConfig([], units).clean(values)).toBe(values);
  expect(Object.keys(values)).toEqual(['empty', 'none']);
});
