/*
 * Checks deep comparison in both directions and copying that goes one level down.
 */
import { PatternUtil } from './pattern-util';

describe('PatternUtil', () => {
  const util = new PatternUtil();

  it.each<[string, unknown, unknown, boolean]>([
    ['the same text', 'a', 'a', true],
    ['a number and its text', 1, '1', false],
    ['null and absent', null, undefined, false],
    ['two NaN', NaN, NaN, true],
    ['equal nested records', { a: [1, { b: 2 }] }, { a: [1, { b: 2 }] }, true],
    ['lists in another order', [1, 2], [2, 1], false],
    ['a list and a record', [], {}, false],
    ['absent values under different names', { a: undefined }, { b: undefined }, false],
  ])('compares %s', (_, a, b, equal) => {
    expect(util.isEqual(a, b)).toBe(equal);
    // Swapped arguments must agree too, since the key check walks only the keys of the first
    // record.
    expect(util.isEqual(b, a)).toBe(equal);
  });

  it('copies one level of a record or a list', () => {
    const nested = { b: 1 };
    const record = { a: nested };
    const copy = util.copy(record);
    expect(copy).toEqual(record);
    expect(copy).not.toBe(record);
    // The same nested object, not merely an equal one, shows that the copy shares it with its
    // source.
    expect(copy.a).toBe(nested);
    expect(util.copy([nested])[0]).toBe(nested);
    expect(util.copy('text')).toBe('text');
  });
});
