/*
 * Answers queries over records in memory: filter keeps those that meet the conditions and the
 * search words, and select then sorts, cuts out the page and trims the members. Conditions may
 * nest, and matches walks them recursively. Fields are dotted paths that can lead to several
 * values, so most tests ask whether one of the values found will do.
 */
import type { Condition, Query } from './query.ts';

export type AncestorsOf = (unit: string) => string[];

/** The records that a query selects, in its order; `include` leaves only the named members and the id. */
export function select<T extends object>(records: T[], query: Query, ancestorsOf: AncestorsOf): T[] {
  const { sort, include, offset, limit } = query;
  const found = filter(records, query, ancestorsOf);
  // The sort works in place on the array that filter has just made, so the caller's records keep
  // their order.
  if (sort) {
    const direction = sort.descending ? -1 : 1;
    found.sort((a, b) => direction * compare(valuesAt(a, sort.field)[0], valuesAt(b, sort.field)[0]));
  }
  const page = found.slice(offset, offset + limit);
  if (!include) return page;
  // A dotted field keeps its whole top member: "site.name" leaves all of site.
  const kept = new Set(['id', ...include.map((field) => field.split('.')[0])]);
  return page.map(
    (record) => Object.fromEntries(Object.entries(record).filter(([key]) => kept.has(key))) as T,
  );
}

/** The records that match, without regard to order and page. */
export function filter<T extends object>(records: T[], query: Query, ancestorsOf: AncestorsOf): T[] {
  // Asterisks are dropped, and the words may stand in any order and in different members, but none
  // may be missing.
  const words = (query.search ?? '').toLowerCase().replaceAll('*', '').split(/\s+/).filter(Boolean);
  return records.filter(
    (record) =>
      query.conditions.every((condition) => matches(record, condition, ancestorsOf)) &&
      words.every((word) => textOf(record).includes(word)),
  );
}

export function matches(record: object, condition: Condition, ancestorsOf: AncestorsOf): boolean {
  if ('conditions' in condition) {
    const test = (part: Condition) => matches(record, part, ancestorsOf);
    // A negation reads its first part alone.
    if (condition.op === 'not') return !test(condition.conditions[0]);
    return condition.op === 'and' ? condition.conditions.every(test) : condition.conditions.some(test);
  }
  const { op, field, value } = condition;
  const found = valuesAt(record, field);
  // A single value and a list are treated alike, and equality goes by text, so "3" finds 3.
  const wanted = [value].flat();
  const isWanted = (item: unknown) => wanted.some((one) => String(one) === String(item));
  switch (op) {
    case 'has':
      return found.length > 0;
    case 'hasnt':
      return found.length === 0;
    case 'eq':
    case 'in':
      return found.some(isWanted);
    case 'ne':
      // This also holds for a record that has nothing at the path.
      return !found.some(isWanted);
    case 'contains':
      // Part of a text is found only where the path leads straight to a string; an item of a list
      // has to equal the wanted value whole.
      return found.some(isWanted) || wanted.some((part) => includesText(plainValueAt(record, field), part));
    case 'descs':
      // A unit counts among its own descendants.
      return found.some((unit) => [String(unit), ...ancestorsOf(String(unit))].some(isWanted));
    case 'lt':
      return found.some((item) => compare(item, value) < 0);
    case 'le':
      return found.some((item) => compare(item, value) <= 0);
    case 'gt':
      return found.some((item) => compare(item, value) > 0);
    case 'ge':
      return found.some((item) => compare(item, value) >= 0);
  }
}

/** What stands at a dotted path; a list counts for each of its items, a record for its key. */
function valuesAt(value: unknown, path: string): unknown[] {
  // Null counts as absent, whereas false, 0 and empty text are values that "has" accepts.
  if (value === null || value === undefined) return [];
  if (Array.isArray(value)) return value.flatMap((item) => valuesAt(item, path));
  if (!path) return [typeof value === 'object' ? keyOf(value) : value];
  if (typeof value !== 'object') return [];
  const [key, ...rest] = path.split('.');
  // Claims stand in a list, and go by their types.
  if ('type' in value && 'value' in value && value.type === key) return valuesAt(value.value, rest.join('.'));
  return Object.hasOwn(value, key) ? valuesAt((value as Record<string, unknown>)[key], rest.join('.')) : [];
}

function plainValueAt(record: object, path: string): unknown {
  return path.split('.').reduce<unknown>((value, key) => (value as Record<string, unknown>)?.[key], record);
}

function keyOf(value: object): unknown {
  const { _id, id, amount, value: inner } = value as Record<string, unknown>;
  return _id ?? id ?? amount ?? inner;
}

function includesText(item: unknown, part: unknown): boolean {
  return typeof item === 'string' && item.toLowerCase().includes(String(part).toLowerCase());
}

function textOf(value: unknown): string {
  if (value === null || typeof value !== 'object') return String(value ?? '').toLowerCase();
  return Object.values(value).map(textOf).join('\n');
}

/** Orders numbers as numbers, all else as text, and what is missing first. */
function compare(a: unknown, b: unknown): number {
  // Two missing values tie, and one missing gives -1 or 1, so a descending sort puts them last.
  if (a === undefined || b === undefined) return Number(a !== undefined) - Number(b !== undefined);
  // The number 9 comes before "10" here, while the texts "9" and "10" are ordered by their
  // characters.
  if (typeof a === 'number' && Number.isFinite(Number(b))) return a - Number(b);
  return String(a).localeCompare(String(b), 'en');
}
