import { aimAt } from '@library/kit/panel/aim-at';
import { DrawingQueue } from './drawing-queue';

/** Shows a place of the form at the top of the screen, however much of the form is still to be drawn. */
export function leadTo(drawing: DrawingQueue, find: () => HTMLElement | null | undefined): void {
  drawing.drawUntil(find);
  const place = find();
  if (place) aimAt(place);
}
