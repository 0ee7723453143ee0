/** Back to what opened a modal. An input stays alone: focusing it could open the modal again. */
export function returnFocus(element: Element | null): void {
  if (element instanceof HTMLElement && !element.matches('input, select, textarea, [contenteditable]')) {
    // What lies below a modal can't take the focus before the page is drawn without it.
    queueMicrotask(() => element.focus({ preventScroll: true }));
  }
}
