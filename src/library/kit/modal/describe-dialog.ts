let messages = 0;

/** A screen reader says the question too, not only the title and the answer that has the focus. */
export function describeDialog(dialog: Element): void {
  const message = dialog.querySelector('[dialogMessage]');
  if (!message) return;
  message.id ||= `kn-dialog-message-${++messages}`;
  dialog.setAttribute('aria-describedby', message.id);
}
