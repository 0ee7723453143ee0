import { RuntimeField } from '@library/data/runtime-definition';

const originals = new WeakMap<RuntimeField, RuntimeField>();

/** The same field with another presentation. */
export function presentField(field: RuntimeField, presentation: Partial<RuntimeField>): RuntimeField {
  const copy = { ...field, ...presentation };
  originals.set(copy, originalField(field));
  return copy;
}

/** The field that the form knows, also for one that a variation presents differently. */
export function originalField(field: RuntimeField): RuntimeField {
  return originals.get(field) ?? field;
}
