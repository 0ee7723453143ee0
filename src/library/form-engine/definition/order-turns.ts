import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { RuntimeField } from '@library/data/runtime-definition';

/**
 * Gives each field a turn after those of all that its rules read, and of what it stands in. The questions for one answer
 * share a turn, and so does a circle.
 */
export function orderTurns(definition: RuntimeField[]): void {
  const fields = [...fieldIterator(definition)].map(({ field }) => field);
  const byName = new Map<string, RuntimeField[]>();
  for (const field of fields) {
    const { identifier: name } = field;
    if (name) byName.set(name, [...(byName.get(name) ?? []), field]);
  }
  const places = new Map<RuntimeField, number>();
  const open: RuntimeField[] = [];
  let turn = 0;

  /** Answers the place of the first open field that this one leads back to. */
  function visit(field: RuntimeField): number {
    const place = places.size;
    places.set(field, place);
    open.push(field);
    const { parent, identifier = '', dependencies, autofillSources = [] } = field;
    const before = [...dependencies, ...autofillSources, ...(byName.get(identifier) ?? [])];
    let first = place;
    for (const each of parent ? [parent, ...before] : before)
      if (each.turn === undefined) first = Math.min(first, places.get(each) ?? visit(each));
    if (first === place) {
      for (const each of open.splice(open.indexOf(field))) each.turn = turn;
      turn += 1;
    }
    return first;
  }

  for (const field of fields) if (!places.has(field)) visit(field);
}
