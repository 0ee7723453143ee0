/*
 * Checks that a sample of each detectable type is recognised as that type and passes its guard,
 * and that shapeless values and unknown type names are turned down. As detection takes the first
 * type that fits, the samples also guard the order of the lists it searches.
 */
import { FieldType } from '../definitions/field-enums';
import { DataType } from '../values/data-type';
import { fieldTypeToDataType } from './field-type-to-data-type';
import { castDataByDataType, detectDataType, verifyDataType } from './verify-data-type';

const step = { id: 'u1', label: 'Yard' };
const position = { lat: 1, lng: 2 };

// Several samples fit more than one type. The hierarchy unit also carries the keys of a step and
// of a data seed, and '12.5' must end as a String and not as a Website.
describe('data types', () => {
  // Each value is recognised as its type, and has the shape of that type.
  it.each<[DataType, unknown]>([
    [DataType.StringArray, []],
    [DataType.HierarchyPath, [step]],
    [DataType.HierarchyPaths, [[step]]],
    [DataType.FileList, [{ name: 'a.pdf' }]],
    [DataType.Repeat, [{ a: 1 }]],
    [DataType.ZonedDateTime, { value: '2024-03-01T10:00:00+10:00', tz: 'UTC' }],
    [DataType.Cost, { amount: 100, currency: 'AUD' }],
    [DataType.Link, { type: 'Url', id: 'x', label: '' }],
    [DataType.HierarchyUnit, { ...step, path: [step], _id: 1, _display: '' }],
    [DataType.HierarchyStep, step],
    [DataType.DataSeed, { _id: 0, _display: '' }],
    [DataType.GeoLocation, position],
    [DataType.Address, { city: 'Perth', lat: null, lng: null }],
    [DataType.Manager, { id: '1', username: 'ann' }],
    [DataType.CompanyInfo, { id: '1', name: 'Korvane' }],
    [DataType.OffsetDateTime, '2024-03-01T10:00:00.123456789+10:00'],
    [DataType.DateTime, '2024-03-01T10:00:00'],
    [DataType.Time, '10:00:00'],
    [DataType.Date, '2024-03-01'],
    [DataType.Signature, 'data:image/png;base64,iVBO'],
    [DataType.Phone, '(123) 456 7890'],
    [DataType.Email, 'a@b'],
    [DataType.Website, 'https://korvane.example'],
    [DataType.Website, 'www.korvane.example'],
    [DataType.String, '2024-3-1'],
    [DataType.String, '12.5'],
    [DataType.String, 'Bolt.M8'],
    [DataType.Boolean, false],
    [DataType.Number, 0],
  ])('recognise a %s', (type, value) => {
    // Detection hands the value back beside its type, unchanged.
    expect(detectDataType(value)).toEqual({ type, data: value });
    expect(verifyDataType(value, type)).toBe(true);
  });

  it('recognise nothing in what has no shape', () => {
    // Null and undefined are tried as scalars, {} as a record and [1] as a list; none of the types
    // in those groups accepts them.
    for (const value of [null, undefined, {}, [1]]) expect(detectDataType(value).type).toBeUndefined();
    // 'toString' is a name that the table of guards inherits but does not own, so it must not
    // count as a data type.
    expect(verifyDataType('x', 'toString' as DataType)).toBe(false);
    expect(castDataByDataType('x', 'toString' as DataType)).toBeUndefined();
    // A cast looks at the type name alone, so a text passes even as a Number.
    expect(castDataByDataType('x', DataType.Number)).toBe('x');
  });

  it('follow from the types of fields', () => {
    // One plain field, two whose data type has another name, and one that holds no data.
    const types = [FieldType.Bool, FieldType.Lookup, FieldType.Hierarchy, FieldType.Section];
    expect(types.map(fieldTypeToDataType)).toEqual(['Boolean', 'DataSeed', 'HierarchyUnit', undefined]);
  });
});
