import { aimAt } from '@library/kit/panel/aim-at';
import { leadIn } from '@library/kit/panel/hold-place';
import { DrawingQueue } from './drawing-queue';

/**
 * Notes what the user reads. The answer shows it again, in the same place, once the fields have been drawn anew: they
 * take as much room as before until then.
 */
export function notePlace(area: Element): (drawing: DrawingQueue) => void {
  const collect = () => [...area.querySelectorAll<HTMLElement>('kn-field')];
  const findList = () => area.querySelector<HTMLElement>('kn-field-list');
  const { top } = area.getBoundingClientRect();
  const { scrollTop } = area;
  const index = scrollTop ? collect().findIndex((field) => roomAbove(field) >= top) : -1;
  const room = index < 0 ? 0 : roomAbove(collect()[index]) - top;
  const height = findList()?.offsetHeight;
  return (drawing) => {
    const list = findList();
    if (list) Object.assign(list.style, { alignContent: 'start', minHeight: `${height}px` });
    area.scrollTop = scrollTop;
    const { signal } = leadIn(area);
    drawing.drawOn(() => {
      list?.removeAttribute('style');
      const field = collect()[index];
      if (field && !signal.aborted) aimAt(field, { room });
    });
  };
}

/** Nothing of what takes no room itself. */
function roomAbove(field: HTMLElement): number {
  const { top, height } = field.getBoundingClientRect();
  return height ? top : NaN;
}
