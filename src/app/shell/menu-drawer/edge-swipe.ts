import { draggable, swipeLength } from '@library/kit/swipe/swipe';

/** In pixels from the left edge, where a thumb looks for the menu. */
const reach = 12;

/** In pixels; an iPhone tells of the first one already, and that may go anywhere. */
const clear = 8;

/** What lies over the page has edges of its own. */
const others = `${draggable}, .kn-layer, .kn-backdrop`;

/**
 * For a finger that swipes in from the left edge of an area. Nothing lies there to catch it: the same thumb scrolls, and
 * presses what it finds.
 */
export function onEdgeSwipe(area: HTMLElement, open: () => void): void {
  const begin = ({ touches, target }: TouchEvent) => {
    const [start] = touches;
    const distanceFromEdge = start.clientX - area.getBoundingClientRect().left;
    if (touches.length > 1 || distanceFromEdge > reach || (target as Element).closest(others)) return;
    const end = new AbortController();
    const { signal } = end;
    let isSwipe = false;
    const move = (event: TouchEvent) => {
      const [{ clientX, clientY }] = event.touches;
      const distance = clientX - start.clientX;
      const height = Math.abs(clientY - start.clientY);
      if (!isSwipe && Math.hypot(distance, height) < clear) return;
      isSwipe ||= distance > height;
      if (!isSwipe) return end.abort();
      // The browser would go back to the former page.
      event.preventDefault();
      if (distance > swipeLength) open();
    };
    area.addEventListener('touchmove', move, { passive: false, signal });
    for (const type of ['touchend', 'touchcancel'])
      area.addEventListener(type, () => end.abort(), { signal });
  };
  area.addEventListener('touchstart', begin, { passive: true });
}
