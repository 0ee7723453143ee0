import { wantsStillness } from '@library/foundation/device/wants-stillness';
import { areaAround } from './areas';
import { holdPlace, isLed, leadIn } from './hold-place';

interface Aim {
  /** Pixels left above the target. As its `scroll-margin-top` says when absent. */
  room?: number;
  isSmooth?: boolean;
}

/** In milliseconds: a smooth scroll leaves a third of its way after each. */
const pace = 70;

/**
 * Scrolls to a place, and aims at it again while the page still learns its heights. Whatever the user does meanwhile
 * ends it.
 */
export function aimAt(target: HTMLElement, { room, isSmooth }: Aim = {}): void {
  const area = areaAround(target);
  if (!area) return;
  const aiming = leadIn(area);
  const { signal } = aiming;
  const margin = room ?? (parseFloat(getComputedStyle(target).scrollMarginTop) || 0);
  /** Tells whether there was a way to go. */
  const move = (part = 1) => {
    const { scrollTop } = area;
    const way = target.getBoundingClientRect().top - area.getBoundingClientRect().top - margin;
    area.scrollTop += Math.abs(way * part) < 1 ? way : way * part;
    return Math.abs(area.scrollTop - scrollTop) >= 1;
  };
  const stay = () => holdPlace(area, () => move(), aiming);
  let latestFrame = performance.now();
  /** As far in the same time on a slow device. */
  const glide = (frame: number) => {
    if (signal.aborted) return;
    const time = Math.max(16, frame - latestFrame);
    const isMoving = move(1 - Math.exp(-time / pace));
    latestFrame = frame;
    if (isMoving) requestAnimationFrame(glide);
    else stay();
  };
  if (isSmooth && !wantsStillness()) {
    requestAnimationFrame(glide);
  } else {
    move();
    stay();
  }
}

/** What stands on the screen, or above it, stays where it is while something appears above it. */
export function keepStill(target: HTMLElement): void {
  const area = areaAround(target);
  if (!area || isLed(area)) return;
  const place = () => target.getBoundingClientRect().top - area.getBoundingClientRect().top;
  const before = place();
  if (before > area.clientHeight) return;
  holdPlace(area, () => {
    area.scrollTop += place() - before;
    const missing = Math.round(place() - before);
    if (missing <= 0) return;
    // A short page can't be scrolled so far, and less so when it gets shorter once more.
    const { style } = area;
    style.setProperty('--spare', `${missing + (parseFloat(style.getPropertyValue('--spare')) || 0)}px`);
    style.paddingBottom = 'calc(var(--kn-end) + var(--spare))';
    area.scrollTop += missing;
  });
}
