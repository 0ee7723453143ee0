import { Component, ElementRef, inject, signal } from '@angular/core';
import { Swipe } from '../swipe/swipe';
import { Carousel } from './carousel';

@Component({
  selector: 'kn-carousel-page',
  template: `<ng-content />`,
  styleUrl: './carousel-page.css',
  hostDirectives: [Swipe],
  host: { '[class.active]': 'carousel.shown() === this' },
})
export class CarouselPage {
  readonly element: Element = inject(ElementRef).nativeElement;
  readonly isSeen = signal(false);

  protected readonly carousel = inject(Carousel);

  constructor() {
    this.carousel.members.join(this);
    inject(Swipe).knSwipe.subscribe((side) =>
      side === 'left' ? this.carousel.next() : this.carousel.back(),
    );
  }
}
