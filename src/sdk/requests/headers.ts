type HeaderSet = HeadersInit | Record<string, string | null | undefined>;

/** Later sets win; an entry without a value leaves an earlier one as it is. */
export function mergeHeaders(...sets: (HeaderSet | null | undefined)[]): Headers {
  const merged = new Headers();
  for (const set of sets) {
    if (!set) continue;
    const entries = Symbol.iterator in set ? set : Object.entries(set);
    for (const [name, value] of entries) if (value) merged.set(name, value);
  }
  return merged;
}
