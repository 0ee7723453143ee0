/*
 * Checks the guards at their edges: class instances, symbol keys, null, empty arrays and
 * enumerations. Each list of values is mapped through a guard, so the expected list gives the
 * answers in the same order.
 */
import { FieldTemplate } from './definitions/field-enums';
import { NodeType } from './query/query-enums';
import {
  isArrayOfType,
  isDictionary,
  isJSONObject,
  isOptionalType,
  isString,
  isValueOfNumberEnumType,
  isValueOfStringEnumType,
} from './guards';

describe('type guards', () => {
  it('tell dictionaries from other objects', () => {
    // The Date is a dictionary but not a JSON object, because of its prototype. The last value
    // fails both checks for its symbol key.
    const values = [{}, new Date(), Object.create(null), [], null, 'a', { [Symbol()]: 1 }];
    expect(values.map(isDictionary)).toEqual([true, true, true, false, false, false, false]);
    expect(values.map(isJSONObject)).toEqual([true, false, true, false, false, false, false]);
  });

  it('take null for a value, not for a missing one', () => {
    expect(isOptionalType(undefined, isString)).toBe(true);
    expect(isOptionalType(null, isString)).toBe(false);
    expect(isArrayOfType([], isString)).toBe(true);
  });

  it('compare with the values of an enumeration, not its names', () => {
    expect(['CheckBox', 'Checkbox'].map(isValueOfStringEnumType(FieldTemplate))).toEqual([true, false]);
    // Values are compared without conversion, so 0 passes and the text '0' does not.
    expect([0, 4, 5, 'Value', '0'].map(isValueOfNumberEnumType(NodeType))).toEqual([
      true,
      true,
      false,
      false,
      false,
    ]);
  });
});
