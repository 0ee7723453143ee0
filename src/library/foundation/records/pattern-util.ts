/**
 * Tells whether two values hold the same content by descending through lists and records, and
 * copies only their outermost level.
 */
type Dictionary = Record<string, unknown>;

/** Compares and copies the values that inputs hold: texts, numbers, small records and lists. */
export class PatternUtil {
  isObject(value: unknown): value is Dictionary {
    return typeof value === 'object' && value !== null && !Array.isArray(value);
  }

  isEqual(a: unknown, b: unknown): boolean {
    // NaN differs from itself under ===, so without the second test a pair of them would count as
    // unequal.
    if (a === b || (Number.isNaN(a) && Number.isNaN(b))) return true;
    if (Array.isArray(a) && Array.isArray(b)) return this.arraysAreEqual(a, b);
    return this.isObject(a) && this.isObject(b) && this.objectsAreEqual(a, b);
  }

  arraysAreEqual(a: readonly unknown[], b: readonly unknown[]): boolean {
    return a.length === b.length && a.every((item, index) => this.isEqual(item, b[index]));
  }

  objectsAreEqual(a: Dictionary, b: Dictionary): boolean {
    const keys = Object.keys(a);
    // With equal counts, walking the keys of one record is enough. The own-key test tells { a:
    // undefined } from { b: undefined }, where reading the key gives undefined on both sides.
    return (
      keys.length === Object.keys(b).length &&
      keys.every((key) => Object.hasOwn(b, key) && this.isEqual(a[key], b[key]))
    );
  }

  /** A shallow copy: nested records are shared. */
  copy<T>(value: T): T {
    if (Array.isArray(value)) return [...value] as T;
    return this.isObject(value) ? { ...value } : value;
  }
}
