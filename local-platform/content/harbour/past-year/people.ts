/*
 * Filters the shared users down to active inspectors and supervisors, and turns a unit's id into
 * the answer that a form stores for it.
 */
import type { Unit, User } from '../../shapes.ts';
import { units } from '../../units.ts';
import { users } from '../../users.ts';

const isAtWork = (role: string) => (user: User) => user.isActive && user.roles.includes(role);

/** Who belongs to a unit reports from there. */
export const inspectors = users.filter(isAtWork('Inspector')).filter((user) => user.units?.length);

export const supervisors = users.filter(isAtWork('Supervisor'));

/** The answer that names a unit. */
export function placeOf(id: string): object {
  // The root is cut off, so asking for the root itself gives an empty path and no id or label. An
  // id found nowhere in the tree throws here.
  const path = pathTo(id, units)!
    .slice(1)
    .map(({ id, label }) => ({ id, label }));
  return { ...path.at(-1), path };
}

/**
 * Searches depth first and builds the path on the way back, from the root down to the unit.
 */
function pathTo(id: string, unit: Unit): Unit[] | undefined {
  if (unit.id === id) return [unit];
  for (const child of unit.children ?? []) {
    const path = pathTo(id, child);
    if (path) return [unit, ...path];
  }
  return undefined;
}
