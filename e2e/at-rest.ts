import { isDeepStrictEqual } from 'node:util';
import { expect } from '@playwright/test';

/** What two looks in a row agree on: the place of something on a page that may still be moving. */
export async function atRest<T>(look: () => Promise<T>): Promise<T> {
  let seen = await look();
  await expect
    .poll(async () => isDeepStrictEqual(seen, (seen = await look())), { intervals: [200] })
    .toBe(true);
  return seen;
}
