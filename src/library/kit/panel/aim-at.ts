interface Aim {
  /** Pixels left above the target. As its `scroll-margin-top` says when absent. */
  room?: number;
  isSmooth?: boolean;
}

/** In milliseconds. Then the page has its heights, and what arrives later moves nobody. */
const patience = 3000;
/** In milliseconds: a smooth scroll leaves a third of its way after each. */
const pace = 70;
const userEvents = ['wheel', 'pointerdown', 'keydown'];

let latest: AbortController | undefined;

/**
 * Scrolls to a place, and aims at it again while the page still learns its heights. Whatever the user does meanwhile
 * ends it.
 */
export function aimAt(target: HTMLElement, { room, isSmooth }: Aim = {}): void {
  latest?.abort();
  const area = scrollableAround(target);
  if (!area) return;
  const aiming = (latest = new AbortController());
  const { signal } = aiming;
  const margin = room ?? (parseFloat(getComputedStyle(target).scrollMarginTop) || 0);
  /** Tells whether there was a way to go. */
  const move = (part = 1) => {
    const { scrollTop } = area;
    const way = target.getBoundingClientRect().top - area.getBoundingClientRect().top - margin;
    area.scrollTop += Math.abs(way * part) < 1 ? way : way * part;
    return Math.abs(area.scrollTop - scrollTop) >= 1;
  };
  const stay = () => {
    const growth = new ResizeObserver(() => move());
    for (const part of area.children) growth.observe(part);
    signal.addEventListener('abort', () => growth.disconnect());
    setTimeout(() => aiming.abort(), patience);
  };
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
  for (const event of userEvents)
    window.addEventListener(event, () => aiming.abort(), { signal, capture: true, passive: true });
  if (isSmooth && !matchMedia('(prefers-reduced-motion: reduce)').matches) {
    requestAnimationFrame(glide);
  } else {
    move();
    stay();
  }
}

export function scrollableAround(element: Element): Element | undefined {
  for (let around = element.parentElement; around; around = around.parentElement)
    if (getComputedStyle(around).overflowY === 'auto') return around;
  return undefined;
}
