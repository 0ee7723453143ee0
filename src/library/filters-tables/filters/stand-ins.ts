/** By what stands in for a record, whether there is no such record. */
const standIns = new WeakMap<object, boolean>();

/** For a record of which only the id is known: it may be called so, too. */
export function standIn<Item extends object>(item: Item, isGone = false): Item {
  standIns.set(item, isGone);
  return item;
}

export const isStandIn = (item: unknown): boolean => standIns.has(item as object);

export const standsForNone = (item: unknown): boolean => !!standIns.get(item as object);
