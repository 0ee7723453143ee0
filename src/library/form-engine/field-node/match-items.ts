import { PatternUtil } from '@library/foundation/records/pattern-util';
import { Scope } from '../scope/scope';

const patternUtil = new PatternUtil();

/**
 * Finds the place that each item of a list had in the `former` one, or -1. Several may be made of one record of a data
 * source, whose `_id` they share: the one that holds the same is meant, else the next in order.
 */
export function matchItems(items: readonly Scope[], former: readonly Scope[]): number[] {
  const free = new Map(former.map((record, place) => [record, place]));
  const places = items.map((item) => free.get(item) ?? -1);
  items.forEach((item) => free.delete(item));
  const byId = new Map<unknown, Scope[]>();
  for (const record of free.keys()) {
    const same = byId.get(record['_id']) ?? [];
    same.push(record);
    byId.set(record['_id'], same);
  }
  for (const isSame of [holdsAll, () => true]) {
    items.forEach((item, index) => {
      const same = byId.get(item['_id'])?.find((record) => free.has(record) && isSame(record, item));
      if (places[index] >= 0 || !same) return;
      places[index] = free.get(same)!;
      free.delete(same);
    });
  }
  return places;
}

const holdsAll = (record: Scope, item: Scope) =>
  Object.entries(item).every(([name, value]) => patternUtil.isEqual(value, record[name]));
