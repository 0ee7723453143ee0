/**
 * What has come of it, if anything by then: a network that swallows everything holds up nobody. Only for work that
 * never fails; what comes later is lost, unless the work itself keeps it.
 */
export function waitAtMost<Outcome>(
  milliseconds: number,
  work: Promise<Outcome>,
): Promise<Outcome | undefined> {
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, milliseconds));
  return Promise.race([work, late]);
}

/**
 * What is known opens the application, and what is new takes its place when it comes. Only what was never fetched is
 * waited for, and not long.
 */
export async function waitUnlessKnown(isKnown: boolean, work: Promise<unknown>): Promise<void> {
  if (!isKnown) await waitAtMost(500, work);
}
