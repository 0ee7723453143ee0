/** Back to the button that opened a modal. An input stays alone: focusing it could open the modal again. */
export function returnFocus(element: Element | null): void {
  if (element instanceof HTMLElement && element.isConnected && element.matches('button, a, [role=button]')) {
    element.focus({ preventScroll: true });
  }
}
