import { Component, ElementRef, inject, signal } from '@angular/core';
import { Carousel } from './carousel';

/** So far must a finger move sideways to turn the page. */
const swipe = 40;

@Component({
  selector: 'kn-carousel-page',
  template: `<ng-content />`,
  styleUrl: './carousel-page.css',
  host: {
    '[class.active]': 'carousel.shown() === this',
    '(pointerdown)': 'start = $event',
    '(pointerup)': 'end($event)',
  },
})
export class CarouselPage {
  readonly element: Element = inject(ElementRef).nativeElement;
  readonly isSeen = signal(false);

  protected readonly carousel = inject(Carousel);
  protected start?: PointerEvent;

  constructor() {
    this.carousel.members.join(this);
  }

  /** A mouse selects text; only fingers and pens swipe. */
  protected end(event: PointerEvent): void {
    if (event.pointerType === 'mouse' || event.pointerId !== this.start?.pointerId) return;
    const distance = event.clientX - this.start.clientX;
    if (distance < -swipe) this.carousel.next();
    else if (distance > swipe) this.carousel.back();
  }
}
