/**
 * Waits for news, but not for a network that swallows everything. Only for work that never fails and whose late
 * outcome still counts.
 */
export async function waitAtMost(milliseconds: number, work: Promise<unknown>): Promise<void> {
  await Promise.race([work, new Promise((resolve) => setTimeout(resolve, milliseconds))]);
}

/**
 * What is known opens the application, and what is new takes its place when it comes. Only what was never fetched is
 * waited for, and not long.
 */
export async function waitUnlessKnown(isKnown: boolean, work: Promise<unknown>): Promise<void> {
  if (!isKnown) await waitAtMost(500, work);
}
