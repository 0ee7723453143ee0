let isQuiet = false;

/** Gives a field the focus without counting it as a use: what it opens stays closed until the next tap or key. */
export function focusQuietly(element: HTMLElement): void {
  isQuiet = true;
  element.focus({ preventScroll: true });
  isQuiet = false;
}

/** For whoever opens something with the focus, while its event is under way. */
export const isFocusQuiet = () => isQuiet;
