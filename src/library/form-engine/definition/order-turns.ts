import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { RuntimeField } from '@library/data/runtime-definition';
import { listAround } from './dependency-collectors';

/**
 * Gives each field a turn after those of all that its rules read, and of what it stands in. The questions for one answer
 * share a turn, and so does a circle.
 */
export function orderTurns(definition: RuntimeField[]): void {
  const fields = fieldsIn(definition);
  const byName = new Map<string, RuntimeField[]>();
  for (const field of fields) {
    const { identifier: name } = field;
    if (name) byName.set(name, [...(byName.get(name) ?? []), field]);
  }
  const places = new Map<RuntimeField, number>();
  const open: RuntimeField[] = [];
  let turn = 0;

  function before(field: RuntimeField): RuntimeField[] {
    const { identifier = '', parent, sources = [] } = field;
    const list = listAround(field);
    const isInReach = (other?: RuntimeField) => !other || isInside(field, other);
    // Whoever reads another list reads its items.
    const read = sources.filter((each) => isInReach(listAround(each)));
    const items = read.flatMap((each) => (isInside(field, each) ? [] : fieldsIn(each.fields)));
    const others = (byName.get(identifier) ?? []).filter((other) => listAround(other) === list);
    return [...(parent ? [parent] : []), ...read, ...items, ...others];
  }

  /** Answers the place of the first open field that this one leads back to. */
  function visit(field: RuntimeField): number {
    const place = places.size;
    places.set(field, place);
    open.push(field);
    let first = place;
    for (const each of before(field))
      if (each.turn === undefined) first = Math.min(first, places.get(each) ?? visit(each));
    if (first === place) {
      for (const each of open.splice(open.indexOf(field))) each.turn = turn;
      turn += 1;
    }
    return first;
  }

  for (const field of fields) if (!places.has(field)) visit(field);
}

const fieldsIn = (fields: RuntimeField[]) => [...fieldIterator(fields)].map(({ field }) => field);

const isInside = ({ parent }: RuntimeField, other: RuntimeField): boolean =>
  !!parent && (parent === other || isInside(parent, other));
