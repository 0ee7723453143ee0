export type NameProperty = string | ((value: never) => string | null | undefined);

/** The text that stands for a value in a list: texts and numbers name themselves, a record by the given property, else by its first. */
export function nameOf(value: unknown, nameProperty?: NameProperty | null): string {
  if (value === null || value === undefined) return '';
  if (typeof nameProperty === 'function') return nameProperty(value as never) ?? '';
  if (typeof value !== 'object') return String(value);
  const record = value as Record<string, unknown>;
  return String((nameProperty && record[nameProperty]) || (Object.values(record)[0] ?? ''));
}
