/** What a record holds for a question of several answers: it may come from a time when only one was allowed. */
export function listOf<T>(stored: readonly T[] | T | null | undefined): readonly T[] {
  if (Array.isArray(stored)) return stored;
  return stored == null || stored === '' ? [] : [stored as T];
}
