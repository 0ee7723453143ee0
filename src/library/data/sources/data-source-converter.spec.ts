/*
 * Checks how DataSourceConverter makes seeds from raw items: fallbacks for the display text,
 * templates, declared types and user claims. Every case goes through toSeed, which builds the
 * source configuration from outputs and types as a definition would state them.
 */
import { TestBed } from '@angular/core/testing';
import { DataSourceType, FieldType } from '@sdk';
import { DataDisplayService } from '../display/data-display-service';
import { DataSourceConfig } from './data-source-config';
import { DataSourceConverter } from './data-source-converter';
import { toSourceConfig } from './to-source-config';

function toSeed(item: unknown, type: DataSourceType, outputs: Record<string, string>, types = {}) {
  // Writes out both arguments, so a template's call can be read from the result: format(born,
  // 'Date') with '1999' gives 'Date 1999'.
  const format = (value: unknown, fieldType: unknown) => `${fieldType} ${value}`;
  TestBed.configureTestingModule({
    providers: [{ provide: DataDisplayService, useValue: { extendedFunctions: { format } } }],
  });
  const config: DataSourceConfig = { type, outputs, outputFields: types };
  return TestBed.inject(DataSourceConverter).toDataSeed(item, toSourceConfig(config)!);
}

const { Bucket, Company, Users } = DataSourceType;

// The rows hold functions because toSeed configures TestBed, which has to happen inside the
// running test and not while the table is built. In the users row the id 1 becomes '1' and the
// claim '40' becomes 40, while the manager stays an object although Text is declared. In the last
// row 'x' is no number, so n gets no value.
it.each<[string, ReturnType<typeof toSeed>, () => ReturnType<typeof toSeed>]>([
  ['nothing for nothing', null, () => toSeed(null, Bucket, {})],
  [
    'the identifier for a display text that is none',
    { _id: 7, _display: '7', more: [1] },
    () => toSeed({ id: 7, n: 5, more: [1] }, Bucket, { _display: 'n', more: 'more', gone: 'gone' }),
  ],
  [
    'the identifier for a display text of a wrong type',
    { _id: 'a', _display: 'a' },
    () =>
      toSeed(
        { id: 'a', born: '1999-01-01' },
        Bucket,
        { _display: 'born' },
        { _display: { type: FieldType.Date } },
      ),
  ],
  [
    'what templates format',
    { _id: 'a', _display: 'on Date 1999' },
    () => toSeed({ id: 'a', born: '1999' }, Bucket, { _display: "on {{format(born, 'Date')}}" }),
  ],
  [
    'claims and names of users in their declared types',
    { _id: '1', _display: 'Ada Archer', age: 40, boss: { id: '2', username: 'sara' } },
    () =>
      toSeed(
        {
          id: 1,
          firstName: 'Ada',
          lastName: 'Archer',
          claims: [{ type: 'age', value: '40' }],
          manager: { id: '2', username: 'sara' },
        },
        Users,
        { _id: 'id', _display: 'fullName', age: 'claims.age', boss: 'manager' },
        { _id: { type: FieldType.Text }, age: { type: FieldType.Number }, boss: { type: FieldType.Text } },
      ),
  ],
  [
    'no value that does not fit its type',
    { _id: '1', _display: 'x' },
    () =>
      toSeed(
        { id: '1', name: 'x' },
        Company,
        { _display: 'name', n: 'name' },
        { n: { type: FieldType.Number } },
      ),
  ],
])('gives %s', (_, seed, make) => {
  expect(make()).toEqual(seed);
});

it('refuses items of named sources', () => {
  // The call is wrapped in a function so that toThrow can catch the error.
  expect(() => toSeed({}, DataSourceType.Named, {})).toThrow('Unsupported DataSourceType Named');
});
