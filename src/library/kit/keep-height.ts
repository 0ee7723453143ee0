import { AtWork } from '@library/foundation/device/at-work';

/**
 * Call it before something changes by itself: what stands below stays where it is until nobody is at work. Only who uses
 * the element sees at once how it grows.
 */
export function keepHeight(element: HTMLElement): void {
  const { offsetHeight, style } = element;
  if (!offsetHeight || element.contains(document.activeElement)) return;
  style.height = `${offsetHeight}px`;
  style.overflow = 'clip';
  AtWork.onceAtRest(() => {
    style.removeProperty('height');
    style.removeProperty('overflow');
  });
}
