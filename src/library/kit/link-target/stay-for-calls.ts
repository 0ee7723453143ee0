import { DOCUMENT, inject } from '@angular/core';

/** In milliseconds, from the press on a link until the browser asks whether the page may be left. */
const longest = 1000;

/**
 * A phone number or an address to write to opens another application, and leaves nothing. Browsers tell the page all
 * the same that it is left. For the root component.
 */
export function stayForCalls(): void {
  const page = inject(DOCUMENT);
  let calledAt = -Infinity;
  page.addEventListener('click', ({ target, timeStamp }) => {
    const link = target instanceof Element && target.closest('a');
    calledAt = link && /^(tel|sms|mailto):$/.test(link.protocol) ? timeStamp : -Infinity;
  });
  const ignore = (event: Event) => event.timeStamp - calledAt < longest && event.stopImmediatePropagation();
  page.defaultView!.addEventListener('beforeunload', ignore, { capture: true });
}
