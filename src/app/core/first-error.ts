import { Injector, afterNextRender } from '@angular/core';
import { focusQuietly } from '@library/kit/modal/quiet-focus';

/** Takes the user to what is wrong, once the messages are drawn. */
export function goToFirstError(page: HTMLElement, injector: Injector): void {
  const go = () => {
    const error = [...page.querySelectorAll('.kn-error')].find(({ textContent }) => textContent);
    const box = error?.closest('.kn-input');
    // The button that explains a field stands before it.
    const field =
      box?.querySelector<HTMLElement>('input, select, textarea') ?? box?.querySelector<HTMLElement>('button');
    (field ?? error)?.scrollIntoView({ block: 'center' });
    // What it opens would lie over the message.
    if (field) focusQuietly(field);
  };
  afterNextRender(go, { injector });
}
