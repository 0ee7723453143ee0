import { Injector, afterNextRender } from '@angular/core';

/**
 * A form that is being sent lets go of the focus. Once it is drawn for another try, the user is where the hand still
 * is, or at the button that sends it when that place takes no focus any more.
 */
export function returnFocus(pressed: Element | null, page: HTMLElement, injector: Injector): void {
  const enter = () => {
    for (const place of [pressed, page.querySelector('form button:not([type])')]) {
      if (document.activeElement === document.body) (place as HTMLElement | null)?.focus();
    }
    // What went wrong may stand out of sight.
    page.querySelector('[role=alert]')?.scrollIntoView({ block: 'nearest' });
  };
  afterNextRender(enter, { injector });
}
