import { scrolls } from '@library/kit/panel/areas';

const scrollKeys = ['PageDown', 'PageUp', 'ArrowDown', 'ArrowUp', 'Home', 'End', ' '];

/** A screen scrolls in a panel of its own, which no key reaches as long as the frame around it has the focus. */
export function passScrollKeys(frame: HTMLElement): void {
  frame.addEventListener('keydown', ({ target, key }) => {
    if (target !== frame || !scrollKeys.includes(key)) return;
    // A list beside the page may scroll, too.
    const panel = [...frame.querySelectorAll<HTMLElement>('.kn-scrolls')].findLast(
      (panel) => isInUse(panel) && panel.clientWidth > frame.clientWidth / 2,
    );
    if (!panel) return;
    panel.tabIndex = -1;
    panel.addEventListener('blur', () => panel.removeAttribute('tabindex'), { once: true });
    panel.focus({ preventScroll: true });
  });
}

const isInUse = (panel: Element) => scrolls(panel) && panel.checkVisibility({ visibilityProperty: true });
