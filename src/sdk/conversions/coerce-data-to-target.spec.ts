/*
 * Runs coerceDataToTarget over a table of descriptor, value and expected result, then over a
 * record whose keys are names that objects inherit. Null is the expected result wherever a value
 * cannot take the shape of the type. The small descriptors below are shared by the rows, which
 * spread them to add a precision.
 */
import { DataType } from '../values/data-type';
import { coerceDataToTarget, DataTypeDescriptor } from './coerce-data-to-target';

const text = { type: DataType.String };
const number = { type: DataType.Number };
/**
 * Names both keys on purpose: with _id alone the coerced record loses _display and no longer
 * passes as a data seed, as a later row shows.
 */
const seedChildren = { _id: text, _display: text };
const step = { id: 'u1', label: 'Yard' };

describe('coerceDataToTarget', () => {
  // 1.005 is stored slightly below its decimal value, so two places give 1 and not 1.01; -2.5
  // rounds away from zero to -3.
  it.each<[DataTypeDescriptor, unknown, unknown]>([
    [number, ' 12abc', 12],
    [number, '1,234', 1],
    [number, ' ', null],
    [number, true, null],
    [number, 1 / 0, null],
    [number, ['5', '6'], 5],
    [number, [], null],
    [{ ...number, precision: 2 }, 3.14159, 3.14],
    [{ ...number, precision: 2 }, 1.005, 1],
    [{ ...number, precision: null }, 1.005, 1.005],
    [{ ...number, precision: 0 }, '-2.5', -3],
    [{ ...number, precision: 0 }, -0.4, 0],
    [{ type: DataType.Boolean }, ' TRUE ', true],
    [{ type: DataType.Boolean }, 'yes', null],
    [{ type: DataType.Boolean }, 1, null],
    [text, 42, '42'],
    [text, 0 / 0, null],
    [text, true, null],
    [text, { a: 1 }, null],
    [text, null, null],
    [{ type: DataType.Email }, 'nobody', 'nobody'],
    [{ type: DataType.Signature }, 'nobody', null],
    [{ type: DataType.MultiChoice }, 'a', ['a']],
    [{ type: DataType.MultiChoice }, ['a', 1], null],
    [{ type: DataType.MultiChoice }, [], null],
    [{ type: DataType.FileList }, { name: 'a.pdf' }, [{ name: 'a.pdf' }]],
    [{ type: DataType.Cost }, { amount: 5, currency: '' }, null],
    [{ type: DataType.HierarchyPath }, step, [step]],
    [{ type: DataType.HierarchyPaths }, [[step], [step]], [[step], [step]]],
    [{ type: DataType.HierarchyPaths }, [step], null],
    [{ type: DataType.Choice }, 'A1', 'A1'],
    [{ type: DataType.Choice }, { _id: 1, _display: 'x' }, null],
    [
      { type: DataType.Choice, children: seedChildren },
      { _id: 1, _display: 'x', no: 1 },
      { _id: '1', _display: 'x' },
    ],
    [{ type: DataType.DataSeed, children: { _id: text } }, { _id: 1, _display: 'x' }, null],
    [{ type: DataType.Repeat, children: { a: number } }, [{ a: '1', b: 2 }, { a: 'x' }, 'z'], [{ a: 1 }, {}]],
    [{ type: DataType.Repeat, children: { a: number } }, { a: 1 }, [{ a: 1 }]],
    [
      { type: DataType.ClaimsRecord },
      [
        { type: 'a', value: '1' },
        { type: 'a', value: '2' },
      ],
      { a: ['1', '2'] },
    ],
    [{ type: DataType.ClaimsRecord }, { type: 'a', value: '1' }, { type: 'a', value: '1' }],
    [{ type: 'Unheard' as DataType }, 1, null],
  ])('to %j from %j gives %j', (descriptor, value, result) => {
    // Strict equality tells 0 from -0, which the row with -0.4 depends on, and {} from { a:
    // undefined }.
    expect(coerceDataToTarget(value, descriptor)).toStrictEqual(result);
  });

  it('leaves out what only every object inherits', () => {
    // Parsed from text because JSON.parse makes __proto__ an ordinary own key, while an object
    // literal would treat it as the prototype.
    const record = JSON.parse('{"constructor":"x","__proto__":"y","a":"z"}');
    expect(coerceDataToTarget(record, { type: DataType.Repeat, children: { a: text } })).toEqual([
      { a: 'z' },
    ]);
  });
});
