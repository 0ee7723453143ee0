/** The box that an element is scrolled in, up and down. */
export function areaAround(element: Element): HTMLElement | undefined {
  return element.parentElement?.closest<HTMLElement>('.kn-scrolls') ?? undefined;
}

/** Whether a box has more content than it shows. */
export const scrolls = (box: Element): boolean =>
  box.matches('.kn-scrolls') && box.scrollHeight > box.clientHeight;

/** Whether an element stays where it is, however the page is scrolled. */
export function standsStill(element: Element): boolean {
  const box = element.closest('.kn-docked, .kn-layer, .kn-scrolls');
  if (!box?.parentElement || !box.matches('.kn-scrolls')) return true;
  return !scrolls(box) && standsStill(box.parentElement);
}
