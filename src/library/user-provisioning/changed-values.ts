import { AbstractControl } from '@angular/forms';
import { PatternUtil } from '@library/foundation/records/pattern-util';

const patterns = new PatternUtil();

/** Whether a control was edited, whatever it was written meanwhile. */
export function isChanged({ enabled, value }: AbstractControl, before: unknown): boolean {
  return enabled && !patterns.isEqual(toComparable(before), toComparable(value));
}

/** Null tells the platform to forget a value. */
export const nullIfEmpty = (value: unknown) => (value === '' ? null : (value ?? null));

/** The order of roles and units says nothing. */
function toComparable(value: unknown): unknown {
  if (!Array.isArray(value)) return nullIfEmpty(value);
  return value.length ? value.toSorted() : null;
}
