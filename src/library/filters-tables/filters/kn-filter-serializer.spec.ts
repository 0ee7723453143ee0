/*
 * Checks that filter values survive being written as text and read back. A table covers the round
 * trip for many filter types, and the tests after it cover texts that can't be read, records that
 * can't be fetched, option names with commas and the reuse of what is already known. Loaders are
 * mocks, so that a test can make a fetch fail and count how often one took place.
 */
import { DataSeed, DataSourceType } from '@sdk';
import { FilterType } from '@library/foundation/filters/filter-type';
import type { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import type { DataLoader } from '@library/data/loaders/data-loader';
import type { FilterEntry, FilterValue } from './filter-entry';
import { KnFilterSerializer } from './kn-filter-serializer';

const unit = { id: 'u1', label: 'Site', path: [{ id: 'u1', label: 'Site' }] };
/**
 * Eleven o'clock in UTC is noon in Rome on the first of March, before summer time starts.
 */
const noon = { value: '2024-03-01T11:00:00.000+00:00', tz: 'Europe/Rome' };
const ann: DataSeed = { _id: 'ann', _display: 'Ann Lee' };

/**
 * The type of the source matters to reading: the last test expects ids from a Collection source as
 * numbers, but those from a Users source as texts.
 */
const loaderOf = (get: (id: string) => Promise<DataSeed | null>, type = DataSourceType.Users) =>
  ({ get: vi.fn(get), sourceConfig: { type } }) as unknown as DataLoader;
/**
 * Knows one unit and rejects the others, so that a failed fetch can be told from a found one.
 */
const getUnit = vi.fn((id: string) =>
  id === 'u1' ? Promise.resolve(unit) : Promise.reject(new Error('Away')),
);
/**
 * A new serializer remembers nothing, so a value read by one can't simply be what another has just
 * written.
 */
const newSerializer = () => new KnFilterSerializer({ getUnit } as unknown as HierarchyUnitLoader);
/**
 * The loader knows ann and answers null for others. Further settings come last, so passing an
 * undefined loader removes it.
 */
const entryOf = (type: FilterType, more?: Partial<FilterEntry>): FilterEntry => ({
  type,
  identifier: 'x',
  label: '',
  options: [{ identifier: 'a', name: 'A' }],
  loader: loaderOf((id) => Promise.resolve(id === 'ann' ? ann : null)),
  ...more,
});

// An open end leaves its side of the comma empty, so { from: 0 } is "0," and zero isn't mistaken
// for a missing bound. The cost is written without its currency, yet must be read back with it.
// The option "old" and the user "gone" are unknown, and come back named after their identifier or
// id.
it.each<[keyof typeof FilterType, FilterValue, string]>([
  ['Text', '100% a/b;c=d', '100% a/b;c=d'],
  ['TextArray', ['a', 'b'], 'a,b'],
  ['Number', 5.5, '5.5'],
  ['NumberRange', { from: 0 }, '0,'],
  ['NumberRange', { to: 7 }, ',7'],
  ['Bool', 'false', 'false'],
  ['Cost', { amount: 1050, currency: 'AUD' }, '1050'],
  ['DatetimeRange', { from: '2024-03-01T10:00:00', to: '2024-03-02' }, '2024-03-01T10:00:00,2024-03-02'],
  ['ZonedDatetime', noon, `${noon.value}|${noon.tz}`],
  ['ZonedDatetimeRange', { to: noon }, `,${noon.value}|${noon.tz}`],
  [
    'OptionArray',
    [
      { identifier: 'a', name: 'A' },
      { identifier: 'old', name: 'old' },
    ],
    'a,old',
  ],
  ['HierarchyUnit', unit, 'u1'],
  ['DataSeed', ann, 'ann'],
  ['User', [ann, { _id: 'gone', _display: 'gone' }], 'ann,gone'],
])('writes a %s of %o as "%s", and reads it back', async (type, value, text) => {
  const entry = entryOf(FilterType[type]);
  expect(newSerializer().serialize(value, entry)).toBe(text);
  expect(await newSerializer().deserialize(text, entry)).toEqual(value);
});

it("leaves out what it can't read, and nothing that is only out of reach", async () => {
  const entries: FilterEntry[] = [
    entryOf(FilterType.Number, { identifier: 'number' }),
    entryOf(FilterType.NumberRange, { identifier: 'range' }),
    entryOf(FilterType.Cost, { identifier: 'cost' }),
    entryOf(FilterType.ZonedDatetime, { identifier: 'zoned' }),
    entryOf(FilterType.TextArray, { identifier: 'texts' }),
    entryOf(FilterType.User, { identifier: 'user', loader: undefined }),
    entryOf(FilterType.DataSeed, {
      identifier: 'seed',
      loader: loaderOf(() => Promise.reject(new Error('Away'))),
    }),
    entryOf(FilterType.HierarchyUnit, { identifier: 'unit' }),
    entryOf(FilterType.Text, { identifier: 'text' }),
  ];
  const error = vi.spyOn(console, 'error').mockReturnValue();
  // The first five can't be read: no number, no range, no bare amount, no time zone, only a blank.
  // The user has no loader and the seed one that rejects, but their ids are known, so each comes
  // back with its id as its name.
  const params = {
    number: 'abc',
    range: 'a,b',
    cost: '$5',
    zoned: '2024',
    texts: ' ',
    user: 'ann',
    seed: '1',
  };
  // Unit u9 can't be fetched either and stands for itself. "5%20" must come back as it is, not
  // decoded once more, and "other" has no entry and is dropped.
  const values = await newSerializer().deserializeAll(
    { ...params, unit: 'u9', text: '5%20', other: '1' },
    entries,
  );
  expect(values).toEqual({
    user: [{ _id: 'ann', _display: 'ann' }],
    seed: { _id: '1', _display: '1' },
    unit: { id: 'u9', label: 'u9', path: [{ id: 'u9', label: 'u9' }] },
    text: '5%20',
  });
  expect(error.mock.calls.flat()).toContain('Loader not provided for DataSeed deserialization');
  error.mockRestore();
});

it('reads options whose names hold commas', async () => {
  // Splitting at each comma would tear "Closed, late" apart, and taking the first name that fits
  // would stop at "Closed". Since each of the last three names begins the next or ends the row,
  // the reader has to prefer the longest that fits.
  const names = ['Open', 'Closed', 'Closed, late', 'Closed, late, paid'];
  const options = names.map((name) => ({ identifier: name, name }));
  const entry = entryOf(FilterType.OptionArray, { options });
  for (const chosen of [
    ['Closed, late'],
    ['Closed, late, paid', 'Open'],
    ['Closed', 'Gone', 'Closed, late'],
  ]) {
    const value = chosen.map((name) => ({ identifier: name, name }));
    const text = newSerializer().serialize(value, entry);
    expect(await newSerializer().deserialize(text, entry)).toEqual(value);
  }
});

it('fetches nothing that it wrote or read before, and again what failed', async () => {
  // One serializer is shared throughout this test, unlike in the others, because its memory is
  // what is tested.
  const serializer = newSerializer();
  const items = loaderOf(
    (id) => Promise.resolve({ _id: id, _display: `Item ${id}` }),
    DataSourceType.Collection,
  );
  // Both entries have the same identifier and type, so only their sources can keep their seeds
  // apart.
  const [chosen, other] = [items, loaderOf(() => Promise.reject(new Error('Away')))].map((loader) =>
    entryOf(FilterType.DataSeed, { loader }),
  );
  // Writing a seed is enough to remember it: the next line reads "12" without asking the loader.
  serializer.serialize({ _id: 12, _display: 'Twelve' }, chosen);
  expect(await serializer.deserialize('12', chosen)).toEqual({ _id: 12, _display: 'Twelve' });
  expect(await serializer.deserialize('13', chosen)).toEqual({ _id: 13, _display: 'Item 13' });
  await serializer.deserialize('13', chosen);
  // Item 13 was read twice but fetched once, and item 12 not at all.
  expect(items.get).toHaveBeenCalledExactlyOnceWith('13');
  // Another source has a twelfth item of its own.
  const standIn = (await serializer.deserialize('12', other)) as DataSeed;
  expect(standIn).toEqual({ _id: '12', _display: '12' });
  serializer.serialize(standIn, other);
  await serializer.deserialize('12', other);
  expect(other.loader!.get).toHaveBeenCalledTimes(2);
});
