import { ensureKnRequestError } from '@sdk';

/** Statuses that say "not now": no right yet, too slow, overtaken, too often. */
const passing = [401, 408, 409, 429];

/** Whether the platform has looked at a request and will never take it as it is. */
export function isRefusal(error: unknown): boolean {
  const { code = 0 } = ensureKnRequestError(error);
  return code >= 400 && code < 500 && !passing.includes(code);
}
