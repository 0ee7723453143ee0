import { isDictionary } from '@sdk';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { Scope } from '../scope/scope';
import { matchItems } from './match-items';

const patternUtil = new PatternUtil();

/**
 * The items of a list that a rule gives anew, with what was answered in them beside what it `gave` before, and what was
 * corrected there as long as the rule gives the same.
 */
export function mergeItems(items: unknown, former: unknown, gave: unknown): unknown {
  if (!Array.isArray(items) || !items.every(isDictionary)) return items;
  const [formerItems, givenItems] = [findItems(items, former), findItems(items, gave)];
  return items.map((item, index): Scope => {
    const [same, before = {}] = [formerItems[index], givenItems[index]];
    const own = Object.entries(same ?? {}).filter(([name]) => !(name in before));
    const given = Object.entries(item).map(([name, value]) => {
      const isSame = same && name in before && patternUtil.isEqual(value, before[name]);
      return [name, isSame ? same[name] : mergeItems(value, same?.[name], before[name])];
    });
    return Object.fromEntries([...own, ...given]);
  });
}

function findItems(items: readonly Scope[], list: unknown): (Scope | undefined)[] {
  const others = Array.isArray(list) ? list.filter(isDictionary) : [];
  return matchItems(items, others).map((place) => others[place]);
}
