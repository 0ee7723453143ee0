/** Keeps the place around an element at its top, where what fills it covers all that is seen, until it is let go. */
export function holdScrolling(element: HTMLElement): () => void {
  const around = findScrolling(element.parentElement);
  if (!around) return () => undefined;
  const { scrollTop, style } = around;
  const { overflow } = style;
  style.overflow = 'hidden';
  around.scrollTop = 0;
  return () => {
    style.overflow = overflow;
    around.scrollTop = scrollTop;
  };
}

function findScrolling(element: HTMLElement | null): HTMLElement | null {
  if (!element || ['auto', 'scroll'].includes(getComputedStyle(element).overflowY)) return element;
  return findScrolling(element.parentElement);
}
