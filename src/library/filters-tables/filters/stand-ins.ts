const standIns = new WeakSet<object>();

/** For a record of which only the id is known: it may be called so, too. */
export function standIn<Item extends object>(item: Item): Item {
  standIns.add(item);
  return item;
}

export const isStandIn = (item: unknown): boolean => standIns.has(item as object);
