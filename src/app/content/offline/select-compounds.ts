/*
 * Answers a query from a list in memory: it filters, then sorts, then cuts out the page. Top-level
 * terms must all hold; holds descends through nested conditions and leaves single comparisons to
 * isMet, which works on the values that valuesAt collects. Sort and limit are looked up among the
 * same top-level terms.
 */
import { AstNode, Compound, NodeType, Query, QueryOperators, isDictionary, isString } from '@sdk';

/** What the platform would answer to the query, in its order. */
export function selectCompounds(items: Compound[], query?: Query): Compound[] {
  const terms: AstNode[] = query?.args ?? [];
  const find = (op: QueryOperators) => terms.find((term) => term.op === op);
  const found = items.filter((item) => terms.every((term) => holds(term, item)));

  const [order] = valuesOf(find(QueryOperators.Sort), NodeType.Identifier);
  if (isString(order)) {
    const path = order.replace(/^[+-]/, '');
    const direction = order.startsWith('-') ? -1 : 1;
    // Sorting in place leaves the caller's list alone, since filter has made a new one. Items
    // without the value come first, or last when descending.
    found.sort((a, b) => direction * compare(valuesAt(a, path)[0], valuesAt(b, path)[0]));
  }
  // The values 2 and 1 become slice(1, 3); without a limit term the slice runs to the end.
  const [limit = Infinity, offset = 0] = valuesOf(find(QueryOperators.Limit), NodeType.Value).map(Number);
  return found.slice(offset, offset + limit);
}

const valuesOf = (node: AstNode | undefined, type: NodeType): unknown[] =>
  (node?.args ?? []).filter((arg) => arg.type === type).map(({ value }) => value);

/** Terms that say how to answer, and not what, hold for every item. */
function holds(node: AstNode, item: Compound): boolean {
  const args = node.args ?? [];
  switch (node.op) {
    case QueryOperators.And:
      return args.every((arg) => holds(arg, item));
    case QueryOperators.Or:
      return args.some((arg) => holds(arg, item));
    case QueryOperators.Not:
      return !args.some((arg) => holds(arg, item));
    case QueryOperators.Search: {
      const words = String(valuesOf(node, NodeType.Value)[0] ?? '').toLowerCase();
      const text = textOf(item);
      // Words may match in different fields. An empty search yields one empty word, which every
      // text includes.
      return words
        .replaceAll('*', '')
        .split(/\s+/)
        .every((word) => text.includes(word));
    }
  }
  const [path] = valuesOf(node, NodeType.Identifier);
  const wanted = valuesOf(node, NodeType.Value).flat();
  // A term without a path passes here; a sort term has one and passes through the default of
  // isMet.
  if (!isString(path)) return true;
  // This is a new array on each call, so more can be pushed onto it. For descendants, both "unit"
  // and "unit.id" lead to "unit.path".
  const found = valuesAt(item, path);
  // A unit names all those above it.
  if (node.op === QueryOperators.Descendants)
    found.push(...valuesAt(item, path.replace(/(\.id)?$/, '.path')));
  return isMet(node.op, found, wanted);
}

function isMet(op: AstNode['op'], found: unknown[], wanted: unknown[]): boolean {
  // Comparing as text lets the id 3 match a wanted "3".
  const isWanted = (value: unknown) => wanted.some((one) => String(one) === String(value));
  // One fitting value is enough, and only the first wanted value counts. A missing attribute gives
  // no values, so no ordering comparison holds for it.
  const orders = (test: (order: number) => boolean) => found.some((value) => test(compare(value, wanted[0])));
  switch (op) {
    case QueryOperators.Has:
      return found.length > 0;
    case QueryOperators.Hasnt:
      return found.length === 0;
    case QueryOperators.Equal:
    case QueryOperators.In:
    case QueryOperators.Descendants:
      return found.some(isWanted);
    case QueryOperators.NotEqual:
      // Holds for a missing attribute too; in a list, no entry may match.
      return !found.some(isWanted);
    case QueryOperators.Contains:
      return found.some(
        (value) =>
          isWanted(value) ||
          (isString(value) &&
            wanted.some((part) => value.toLowerCase().includes(String(part).toLowerCase()))),
      );
    case QueryOperators.LowerThan:
      return orders((order) => order < 0);
    case QueryOperators.LowerEqual:
      return orders((order) => order <= 0);
    case QueryOperators.GreaterThan:
      return orders((order) => order > 0);
    case QueryOperators.GreaterEqual:
      return orders((order) => order >= 0);
    default:
      return true;
  }
}

/** What stands at a dotted path; a list counts for each of its items, a record for its key. */
function valuesAt(value: unknown, path: string): unknown[] {
  if (value === null || value === undefined) return [];
  if (Array.isArray(value)) return value.flatMap((item) => valuesAt(item, path));
  if (!path) return [isDictionary(value) ? keyOf(value) : value];
  const [key, ...rest] = path.split('.');
  // On site 1 of the spec, "unit.path" goes through both records of the list and gives "quay" and
  // "pier". Inherited names such as "constructor" find nothing.
  return isDictionary(value) && Object.hasOwn(value, key) ? valuesAt(value[key], rest.join('.')) : [];
}

/**
 * A price record with the amount 950 thus compares as 950.
 */
const keyOf = ({ _id, id, amount, value }: Record<string, unknown>) => _id ?? id ?? amount ?? value;

function textOf(value: unknown): string {
  if (value === null || typeof value !== 'object') return String(value ?? '').toLowerCase();
  // The line break keeps a word from matching across two neighbouring values.
  return Object.values(value).map(textOf).join('\n');
}

/** Orders numbers as numbers, all else as text, and what is missing first. */
function compare(a: unknown, b: unknown): number {
  if (a === undefined || b === undefined) return Number(a !== undefined) - Number(b !== undefined);
  // The number 100 against the text "60" gives 40, whereas as text "100" would come first.
  return typeof a === 'number' && Number.isFinite(Number(b))
    ? a - Number(b)
    : String(a).localeCompare(String(b));
}
