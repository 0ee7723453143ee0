/*
 * Checks how short texts become data source records, which texts are refused with a warning, and
 * what happens to values that are not texts.
 */
import { DataSourceType } from '@sdk';
import { parseDataSourceConfig } from './data-source-config';

// In 'collection:a:b, ,' only the first colon separates, so the id is 'a:b'. The display name is
// blank and becomes 'id', which is then added as an output of its own. 'users' without fields is
// read as a named source.
it.each<[string, DataSourceType, string | undefined, Record<string, string> | undefined]>([
  ['users, username', DataSourceType.Users, undefined, { _id: 'id', _display: 'username' }],
  [
    'collection:cities, name, state',
    DataSourceType.Collection,
    'cities',
    { state: 'state', _id: 'id', _display: 'name', name: 'name' },
  ],
  ['collection:a:b, ,', DataSourceType.Collection, 'a:b', { _id: 'id', _display: 'id', id: 'id' }],
  ['users', DataSourceType.Named, 'users', undefined],
  ['myList, label', DataSourceType.Named, 'myList', undefined],
])('reads "%s"', (text, type, id, outputs) => {
  const config = parseDataSourceConfig(text);
  expect(config).toEqual({ type, id, outputs });
  // toEqual ignores the order of keys, so it is compared separately.
  expect(Object.keys(config?.outputs ?? {})).toEqual(Object.keys(outputs ?? {}));
});

it.each([
  [' , name', "DataSource ' , name' invalid"],
  ['bucket:x, name', "DataSource 'bucket:x, name' is not allowed for 'bucket' and 'external' types"],
  ['External:x', "DataSource 'External:x' is not allowed for 'bucket' and 'external' types"],
  ['collection, name', 'Collection dataSource collection, name missing <id> attribute'],
])('refuses "%s"', (text, warning) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  expect(parseDataSourceConfig(text)).toBeUndefined();
  // Comparing the whole list of calls also proves that there was exactly one warning.
  expect(warn.mock.calls).toEqual([[warning]]);
});

it('passes records on and takes nothing for a source', () => {
  const record = { type: DataSourceType.Users };
  expect([record, undefined, null, ''].map(parseDataSourceConfig)).toEqual([
    record,
    undefined,
    undefined,
    undefined,
  ]);
});
