/** In milliseconds: a busy server takes its time for the lists above a place. */
const patience = 20_000;
/** Who dictates, lets the browser fill in, or goes back by its button, presses nothing here. */
const userEvents = ['wheel', 'pointerdown', 'keydown', 'input', 'popstate'];

/** The last to lead somewhere in an area is the one that the user followed. */
const latest = new WeakMap<Element, AbortController>();

/** Ends with whatever the user does next. */
function untilUserActs(): AbortController {
  const waiting = new AbortController();
  const { signal } = waiting;
  for (const event of userEvents)
    window.addEventListener(event, () => waiting.abort(), { signal, capture: true, passive: true });
  return waiting;
}

/** Ends whoever led somewhere in this area before, and ends with whatever the user does next. */
export function leadIn(area: Element): AbortController {
  latest.get(area)?.abort();
  const leading = untilUserActs();
  latest.set(area, leading);
  return leading;
}

/** Whether somebody still leads to a place in this area, or holds one. */
export const isLed = (area: Element): boolean => latest.get(area)?.signal.aborted === false;

/** Goes to a place of a scrollable area, and again whenever the area still learns its heights. */
export function holdPlace(area: Element, go: () => void, holding = leadIn(area)): void {
  const growth = new ResizeObserver(go);
  for (const part of area.children) growth.observe(part);
  // Rows may come into a room that was kept for them.
  const arrival = new MutationObserver(go);
  arrival.observe(area, { childList: true, subtree: true });
  holding.signal.addEventListener('abort', () => {
    growth.disconnect();
    arrival.disconnect();
  });
  setTimeout(() => holding.abort(), patience);
}
