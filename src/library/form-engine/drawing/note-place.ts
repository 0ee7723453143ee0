import { aimAt } from '@library/kit/panel/aim-at';

/** Notes what the user reads. The answer shows it again, in the same place, once the fields have been drawn anew. */
export function notePlace(area: Element): () => void {
  const collect = () => [...area.querySelectorAll<HTMLElement>('kn-field')];
  const { top } = area.getBoundingClientRect();
  const index = area.scrollTop ? collect().findIndex((field) => roomAbove(field) >= top) : -1;
  const room = index < 0 ? 0 : roomAbove(collect()[index]) - top;
  return () => {
    const field = collect()[index];
    if (field) aimAt(field, { room });
  };
}

/** Nothing of what takes no room itself. */
function roomAbove(field: HTMLElement): number {
  const { top, height } = field.getBoundingClientRect();
  return height ? top : NaN;
}
