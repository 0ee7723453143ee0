import { areaAround } from '@library/kit/panel/areas';

/** Keeps the place around an element at its top, where what fills it covers all that is seen, until it is let go. */
export function holdScrolling(element: HTMLElement): () => void {
  const around = areaAround(element);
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
