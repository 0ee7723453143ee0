/** Back to what opened a modal. An input stays alone: focusing it could open the modal again. */
export function returnFocus(element: Element | null): void {
  if (element instanceof HTMLElement && !element.matches('input, select, textarea, [contenteditable]')) {
    element.focus({ preventScroll: true });
  }
}
