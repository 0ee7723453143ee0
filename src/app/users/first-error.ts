import { Injector, afterNextRender } from '@angular/core';

/** Takes the user to what is wrong, once the messages are drawn. */
export function goToFirstError(page: HTMLElement, injector: Injector): void {
  const go = () => {
    const error = [...page.querySelectorAll('.kn-error')].find(({ textContent }) => textContent);
    const field = error?.closest('.kn-input')?.querySelector<HTMLElement>('input, select, textarea, button');
    (field ?? error)?.scrollIntoView({ block: 'center' });
    field?.focus({ preventScroll: true });
  };
  afterNextRender(go, { injector });
}
