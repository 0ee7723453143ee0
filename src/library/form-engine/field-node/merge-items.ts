import { isDictionary } from '@sdk';
import { Scope } from '../scope/scope';
import { carryAnswers } from './answer';

/** The items of a list that a rule gives anew, with what was answered in them beside what it `gave` before. */
export function mergeItems(items: unknown, former: unknown, gave: unknown): unknown {
  if (!Array.isArray(items) || !items.every(isDictionary)) return items;
  return items.map((item) => {
    const same = findItem(former, item) ?? {};
    const before = findItem(gave, item) ?? {};
    const own = Object.entries(same).filter(([name]) => !(name in before));
    const given = Object.entries(item).map(([name, value]) => [
      name,
      mergeItems(value, same[name], before[name]),
    ]);
    const merged: Scope = Object.fromEntries([...own, ...given]);
    carryAnswers(same, merged);
    return merged;
  });
}

const findItem = (items: unknown, { _id }: Scope): Scope | undefined =>
  Array.isArray(items) && _id ? items.filter(isDictionary).find((each) => each['_id'] === _id) : undefined;
