import { AbstractControl } from '@angular/forms';
import { PatternUtil } from '@library/foundation/records/pattern-util';

const patterns = new PatternUtil();

/** What somebody changed of a record, by the names of its fields; null tells the platform to forget a value. */
export type RecordChanges = Record<string, unknown>;

/** What came into a list and what left it: others may have changed other entries meanwhile. */
export class ListChange<Entry> {
  constructor(
    private readonly added: readonly Entry[],
    private readonly isTaken: (entry: Entry) => boolean,
  ) {}

  static between<Entry>(before: readonly Entry[], after: readonly Entry[]): ListChange<Entry> {
    return new ListChange(without(after, before), isAmong(without(before, after)));
  }

  applyTo(entries: readonly Entry[] = []): Entry[] {
    const kept = entries.filter((entry) => !this.isTaken(entry));
    return [...kept, ...without(this.added, kept)];
  }
}

/** The record as the platform holds it by now, with the changes; nothing else of it goes back to an older state. */
export function applyChanges<Data extends object>(current: Data, changes: RecordChanges): Data {
  const changed = Object.entries(changes).map(([key, change]) => [
    key,
    change instanceof ListChange ? change.applyTo((current as RecordChanges)[key] as unknown[]) : change,
  ]);
  return { ...current, ...(Object.fromEntries(changed) as Partial<Data>) };
}

/** Whether a control was edited, whatever it was written meanwhile. */
export function isChanged({ enabled, value }: AbstractControl, before: unknown): boolean {
  return enabled && !patterns.isEqual(toComparable(before), toComparable(value));
}

export const nullIfEmpty = (value: unknown) => (value === '' ? null : (value ?? null));

export const isAmong =
  <Entry>(entries: readonly Entry[]) =>
  (entry: Entry) =>
    entries.some((other) => patterns.isEqual(other, entry));

const without = <Entry>(entries: readonly Entry[], others: readonly Entry[]) => {
  const isOther = isAmong(others);
  return entries.filter((entry) => !isOther(entry));
};

/** The order of roles and units says nothing. */
function toComparable(value: unknown): unknown {
  if (!Array.isArray(value)) return nullIfEmpty(value);
  return value.length ? value.toSorted() : null;
}
