/**
 * Waits for news, but not for a network that swallows everything. Only for work that never fails and whose late
 * outcome still counts.
 */
export async function waitAtMost(milliseconds: number, work: Promise<unknown>): Promise<void> {
  await Promise.race([work, new Promise((resolve) => setTimeout(resolve, milliseconds))]);
}
