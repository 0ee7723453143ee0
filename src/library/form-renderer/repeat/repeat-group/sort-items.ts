import { SortDirections, isNumber, isString } from '@sdk';
import { Sort } from '@library/foundation/sort';
import { Scope } from '@library/form-engine/scope/scope';

/** Puts items without a value last, whatever the direction; equal ones keep their order. */
export function sortItems(
  items: readonly Scope[],
  sort: Sort,
  resolve: (expression: string, item: Scope) => unknown,
): Scope[] {
  const direction = sort.direction === SortDirections.Descending ? -1 : 1;
  const entries = items.map((item) => ({ item, value: sortValue(resolve(sort.name, item)) }));
  const sorted = entries.filter(({ value }) => value != null);
  sorted.sort((a, b) => direction * (Number(a.value! > b.value!) - Number(b.value! > a.value!)));
  return [...sorted, ...entries.filter(({ value }) => value == null)].map(({ item }) => item);
}

type Sortable = string | number | null | undefined;

/** Of what is neither a text nor a number, such as a time with its zone, the `value` counts. */
function sortValue(result: unknown): Sortable {
  const isPlain = !result || isString(result) || isNumber(result);
  return (isPlain ? result : (result as { value?: unknown }).value) as Sortable;
}
