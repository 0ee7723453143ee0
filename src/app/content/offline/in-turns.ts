import { defaultIfEmpty, from, lastValueFrom, mergeMap } from 'rxjs';

/** Does the same for every item, a few at a time, and begins nothing more once one has failed. Keeps the order. */
export async function inTurns<T, R>(items: readonly T[], work: (item: T) => Promise<R>): Promise<R[]> {
  const results: R[] = [];
  const all = from(items.entries()).pipe(
    mergeMap(async ([index, item]) => (results[index] = await work(item)), 6),
    defaultIfEmpty(undefined),
  );
  await lastValueFrom(all);
  return results;
}
