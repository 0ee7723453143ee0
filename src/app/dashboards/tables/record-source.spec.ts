/*
 * Checks what a RecordSource does when its query or its count fails, with small hand-made lists
 * instead of the platform.
 */
import { Query } from '@sdk';
import type { TableInputManager } from '@library/filters-tables/container/table-input-manager';
import type { TableDataSourceResult } from '@library/filters-tables/table/table-data-source';
import { RecordSource } from './record-source';

const manager = { createQuery: () => new Query() } as unknown as TableInputManager;
/**
 * With isCounted the constructor asks for the count at once, before a test reads it.
 */
const options = { tableIdentifier: 'cranes', manager, inputs: {}, isCounted: true };

// The number is how many results reach the subscriber: a refusal is passed on once, an abort is
// swallowed.
it.each([
  ['a refusal', new Error('No crane'), 1],
  ['what was called off', new DOMException('', 'AbortError'), 0],
])('answers %s with %s in %i messages, and has no count', async (_, failure, messages) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const fail = () => Promise.reject(failure);
  const source = new RecordSource({ query: fail, count: fail }, options);
  const results: TableDataSourceResult<unknown>[] = [];
  source.connect().subscribe((result) => results.push(result));
  await source.load({ offset: 0, limit: 10 });
  expect(results).toEqual(Array(messages).fill({ error: failure }));
  expect(await source.count).toBeUndefined();
});

it('counts once, and again after a failure', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const count = vi.fn(() => Promise.resolve(7));
  count.mockRejectedValueOnce(new Error('Away'));
  const source = new RecordSource({ query: () => Promise.resolve([]), count }, options);
  // The first read gets the promise that the constructor started, which fails and is forgotten.
  // The second asks anew and gets 7, and the third shares that answer: three reads, two calls.
  expect([await source.count, await source.count, await source.count]).toEqual([undefined, 7, 7]);
  expect(count).toHaveBeenCalledTimes(2);
});
