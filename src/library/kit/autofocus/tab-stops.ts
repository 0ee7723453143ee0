/**
 * Finds the elements that the Tab key can reach, by testing each candidate of a selector for being
 * enabled, in the tab order and drawn.
 */
const focusable = 'input, select, textarea, button, a[href], [tabindex], [contenteditable]';

/** Whether the Tab key stops here. */
export function isTabStop(element: HTMLElement): boolean {
  const { disabled } = element as HTMLInputElement;
  return element.matches(focusable) && !disabled && element.tabIndex !== -1 && isDrawn(element);
}

export const tabStopsIn = (element: Element) =>
  [...element.querySelectorAll<HTMLElement>(focusable)].filter(isTabStop);

/**
 * `display: none` leaves no rectangles, whereas `visibility: hidden` keeps them and passes.
 */
export const isDrawn = (element: Element) => element.getClientRects().length > 0;
