import { AtWork } from '@library/foundation/device/at-work';

/**
 * Call it before something changes by itself: what stands below stays where it is until nobody is at work. Only who uses
 * the element sees at once how it grows, unless a pen or a finger is at work elsewhere.
 */
export function keepHeight(element: HTMLElement): void {
  const { offsetHeight, style } = element;
  const isUsed = element.contains(document.activeElement) && !AtWork.isPressing;
  if (!offsetHeight || isUsed) return;
  style.height = `${offsetHeight}px`;
  style.overflow = 'clip';
  AtWork.onceAtRest(() => {
    style.removeProperty('height');
    style.removeProperty('overflow');
  });
}
