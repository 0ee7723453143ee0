/*
 * Runs pairs of a field and its expected descriptor through `toDataTypeDescriptor`. They cover the
 * fallback to text, the precision of numbers, the outputs of lookups and the fields of repeats.
 */
import { DataSourceType, DataType, DataTypeDescriptor, FieldType } from '@sdk';
import { toSourceConfig } from './sources/to-source-config';
import { toDataTypeDescriptor } from './to-data-type-descriptor';

const text = { type: DataType.String };

// Precision is dropped for texts and kept for numbers. In the last pair 'a' moves out of its group
// to lie beside 'c', while the nested repeat 'r' and its 'b' are left out.
it.each<[Parameters<typeof toDataTypeDescriptor>[0], DataTypeDescriptor]>([
  [{ type: FieldType.Text, precision: 2 }, text],
  [{ type: FieldType.Section }, text],
  [
    { type: FieldType.Number, precision: 2 },
    { type: DataType.Number, precision: 2 },
  ],
  [
    { type: FieldType.Lookup, sourceConfig: { type: DataSourceType.Named, id: 'x' } },
    { type: DataType.DataSeed },
  ],
  [
    {
      type: FieldType.Lookup,
      sourceConfig: toSourceConfig({
        type: DataSourceType.Users,
        outputs: { _id: 'id', _display: 'username', born: 'born' },
        outputFields: { born: { type: FieldType.Date } },
      }),
    },
    { type: DataType.DataSeed, children: { _id: text, _display: text, born: { type: DataType.Date } } },
  ],
  [
    {
      type: FieldType.Repeat,
      fields: [
        { type: FieldType.Group, fields: [{ type: FieldType.Text, identifier: 'a' }] },
        { type: FieldType.Repeat, identifier: 'r', fields: [{ type: FieldType.Text, identifier: 'b' }] },
        { type: FieldType.Number, identifier: 'c' },
      ],
    },
    { type: DataType.Repeat, children: { a: text, c: { type: DataType.Number } } },
  ],
])('%j', (field, descriptor) => {
  // `toEqual` ignores undefined members, so the named source matches although its `children` is
  // present and undefined.
  expect(toDataTypeDescriptor(field)).toEqual(descriptor);
});
