import { DestroyRef, ElementRef, afterEveryRender, inject } from '@angular/core';
import { hasMouse } from '@library/foundation/device/has-mouse';
import { isDrawn, isTabStop, tabStopsIn } from '../autofocus/tab-stops';
import { focusQuietly } from '../modal/quiet-focus';

/** An element around the focus, and which of its children led there. */
interface Step {
  around: HTMLElement;
  index: number;
}

/**
 * Whoever works by keyboard goes on where they were: a button that rests while it works gets the focus back, and when
 * what had it is gone, what stands nearest takes it. For the component that calls it, in its constructor.
 */
export function keepFocus(): void {
  const host: HTMLElement = inject(ElementRef).nativeElement;
  let focused: HTMLElement | undefined;
  let way: Step[] = [];
  host.addEventListener('focusin', ({ target }) => {
    focused = target as HTMLElement;
    way = wayFrom(focused, host);
  });
  // A press beside everything gives the focus up.
  host.addEventListener('pointerdown', () => (focused = undefined));

  const restore = () => {
    if (!focused || document.activeElement !== document.body) return;
    const place = isDrawn(focused) ? focused : nearest(way);
    if (place !== focused && place?.matches('input, textarea') && !hasMouse()) return;
    // What is disabled or covered doesn't take it.
    if (place) focusQuietly(place);
  };
  // Browsers take it from what is hidden only when they draw, and a dialog keeps it until it has faded out.
  const leave = ({ target, relatedTarget }: FocusEvent) => {
    if (relatedTarget) return;
    setTimeout(() => {
      // A field that could have kept it has given it up, and with it the keyboard of a phone.
      if (target === focused && document.activeElement !== focused && canHold(focused)) focused = undefined;
      restore();
    });
  };
  document.addEventListener('focusout', leave);
  afterEveryRender({ read: () => void (document.activeElement === document.body && setTimeout(restore)) });
  inject(DestroyRef).onDestroy(() => {
    document.removeEventListener('focusout', leave);
    focused = undefined;
  });
}

const canHold = (element: HTMLElement | undefined) =>
  !!element && isDrawn(element) && !element.matches(':disabled') && !element.closest('[inert]');

function wayFrom(element: HTMLElement, host: HTMLElement): Step[] {
  const around = element.parentElement;
  if (element === host || !around) return [];
  return [{ around, index: [...around.children].indexOf(element) }, ...wayFrom(around, host)];
}

function nearest(way: readonly Step[]): HTMLElement | undefined {
  for (const { around, index } of way) {
    if (!around.isConnected) continue;
    if (around.matches('[tabindex]')) return around;
    const neighbour = around.children[index] ?? around.lastElementChild;
    const beside = neighbour
      ? [neighbour as HTMLElement, ...tabStopsIn(neighbour)].find(isTabStop)
      : undefined;
    const place = beside ?? tabStopsIn(around)[0];
    if (place) return place;
  }
  return undefined;
}
