/*
 * A page that joins the carousel around it on creation and passes swipes on to it as turns. The
 * carousel decides which page is shown; the page itself keeps only whether it was seen.
 */
import { Component, ElementRef, computed, inject, signal } from '@angular/core';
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

  /** Shows now, or with the next turn. */
  readonly isNear = computed(() => {
    const pages = this.carousel.pages();
    const turns = pages.indexOf(this) - pages.indexOf(this.carousel.shown()!);
    // The last case is the way over the end: with the third of three pages shown, the first gives
    // 0 - 2 = -2, which is 1 - 3.
    return turns === 0 || turns === 1 || turns === 1 - pages.length;
  });

  protected readonly carousel = inject(Carousel);

  constructor() {
    this.carousel.members.join(this);
    inject(Swipe).knSwipe.subscribe((side) =>
      side === 'left' ? this.carousel.next() : this.carousel.back(),
    );
  }
}
