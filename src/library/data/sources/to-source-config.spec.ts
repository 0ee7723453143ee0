/*
 * Checks how a data source definition becomes a ready source: its mappings and their order, the
 * normalised sort, the parameters of an external source and the answer to an unknown type. Results
 * are cast to the expected source type, because `toSourceConfig` returns a union that may also be
 * undefined.
 */
import { DataSourceInputType, DataSourceType, FieldType } from '@sdk';
import { parseDataSourceConfig } from './data-source-config';
import { ExternalSourceConfig, UsersSourceConfig } from './source-config';
import { toSourceConfig } from './to-source-config';

it('describes each output and shows them in the order of their descriptors', () => {
  const source = toSourceConfig({
    type: DataSourceType.Users,
    outputs: { _display: '{{firstName}}', name: 'lastName', mail: 'email', nothing: '' },
    outputFields: { name: { type: FieldType.Text, label: 'Name' } },
    outputDescriptors: [{ output: 'mail', hideEmpty: true }, { output: 'gone' }, { output: 'name' }],
    sort: '-fullName',
  }) as UsersSourceConfig;
  const flags = { isExpression: false, isVisible: true };
  const id = { from: 'id', to: '_id', label: 'Id', type: FieldType.Text };
  const name = {
    from: 'lastName',
    to: 'name',
    ...flags,
    hideEmpty: false,
    type: FieldType.Text,
    label: 'Name',
  };
  // Has no `type` or `label`, as 'mail' has no output field. The strict comparison below tells an
  // absent member from an undefined one.
  const mail = { from: 'email', to: 'mail', ...flags, hideEmpty: true };
  const display = { from: '{{firstName}}', to: '_display' };
  // `_id` stands in front because the outputs lack it, and 'nothing' is left out because its
  // source is empty.
  expect(source.mappings).toStrictEqual([
    id,
    { ...display, isExpression: true, isVisible: false, hideEmpty: false },
    name,
    mail,
  ]);
  // The descriptors put 'mail' first; 'gone' has no mapping and is skipped.
  expect(source.mappingsVisibles).toEqual([mail, name]);
  expect(source.mappingsFrom['email']).toBe(source.mappingsTo['mail']);
  // Sorting by full name is replaced, but stays descending.
  expect(source.sort).toBe('-username');
});

it('gives every seed an identifier and a display text', () => {
  const targets = (text: string) => {
    const source = toSourceConfig(parseDataSourceConfig(text)!) as UsersSourceConfig;
    return source.mappings.map(({ from, to }) => `${to}: ${from}`);
  };
  expect(targets('users, username')).toEqual(['_id: id', '_display: username']);
  // Neither key is mapped here, so both are put before 'name'.
  const own = toSourceConfig({ type: DataSourceType.Users, outputs: { name: 'name' } }) as UsersSourceConfig;
  expect(own.mappings.map(({ to }) => to)).toEqual(['_id', '_display', 'name']);
});

it('lists the parameters of an external source', () => {
  const source = toSourceConfig({
    type: DataSourceType.External,
    id: 'weather',
    inputs: { q: '$q', region: '$region' },
    inputArgs: [{ identifier: 'region', type: DataSourceInputType.Number, isRequired: true }],
  }) as ExternalSourceConfig;
  // 'q' is not declared and so counts as an optional text.
  expect(source.inputs).toEqual([
    { parameter: 'q', type: DataSourceInputType.Text, value: '$q', isRequired: false },
    { parameter: 'region', type: DataSourceInputType.Number, value: '$region', isRequired: true },
  ]);
});

it('knows no other type', () => {
  // The cast gets a type past the compiler for which the switch has no case.
  expect(toSourceConfig({ type: 'Weather' as DataSourceType })).toBeUndefined();
});
