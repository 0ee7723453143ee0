import { Scope } from '../scope/scope';

interface Counting {
  view: Scope;
  /** The answers that don't count. */
  hidden: Set<string>;
}

const countings = new WeakMap<object, Counting>();

/** A record as formulas read it: what a condition hides in it, or in its items, is no answer. */
export function countedRecord<T>(record: T): T {
  const counting = countings.get(record as T & object);
  return counting ? (counting.view as T) : record;
}

export const isCounted = (record: Scope, name: string): boolean => !countings.get(record)?.hidden.has(name);

/** Tells whether the record has changed for its readers. */
export function count(record: Scope, name: string, isCounted: boolean): boolean {
  if (isCounted) return !!countings.get(record)?.hidden.delete(name);
  const { hidden } = countingOf(record);
  return !hidden.has(name) && !!hidden.add(name);
}

/** For a record that holds others. */
export function countingOf(record: Scope): Counting {
  const known = countings.get(record);
  if (known) return known;
  const hidden = new Set<string>();
  const get = (_: Scope, name: string) => {
    const value = record[name];
    if (hidden.has(name)) return undefined;
    return Array.isArray(value) ? value.map(countedRecord) : value;
  };
  const counting = { view: new Proxy(record, { get }), hidden };
  countings.set(record, counting);
  return counting;
}
