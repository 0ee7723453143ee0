import { Directive, output } from '@angular/core';

/** So far must a finger move sideways. */
export const swipeLength = 40;

/** Whoever moves a slider or draws means no swipe. */
export const draggable = 'input, canvas';

/** Tells when a finger or a pen has swiped over the element. A mouse selects text. */
@Directive({
  selector: '[knSwipe]',
  host: {
    '[style.touch-action]': '"pan-y"',
    '(pointerdown)': 'begin($event)',
    '(pointerup)': 'end($event)',
  },
})
export class Swipe {
  readonly knSwipe = output<'left' | 'right'>();

  private start?: PointerEvent;

  protected begin(event: PointerEvent): void {
    const isSwipe = event.pointerType !== 'mouse' && !(event.target as Element).closest(draggable);
    this.start = isSwipe ? event : undefined;
  }

  protected end({ clientX, pointerId }: PointerEvent): void {
    if (pointerId !== this.start?.pointerId) return;
    const distance = clientX - this.start.clientX;
    if (Math.abs(distance) > swipeLength) this.knSwipe.emit(distance < 0 ? 'left' : 'right');
  }
}
