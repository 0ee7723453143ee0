import { Injector, afterNextRender } from '@angular/core';

/** Takes the user to what is wrong, once the messages are drawn. */
export function goToFirstError(page: HTMLElement, injector: Injector): void {
  const go = () => {
    const error = [...page.querySelectorAll('.kn-error')].find(({ textContent }) => textContent);
    const box = error?.closest('.kn-input');
    // The button that explains a field stands before it.
    const field =
      box?.querySelector<HTMLElement>('input, select, textarea') ?? box?.querySelector<HTMLElement>('button');
    (field ?? error)?.scrollIntoView({ block: 'center' });
    field?.focus({ preventScroll: true });
  };
  afterNextRender(go, { injector });
}
