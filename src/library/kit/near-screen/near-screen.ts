import { DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';

/** Tells when its element is about to be scrolled into view, for what loads no sooner. */
@Directive({ selector: '[knNearScreen]', exportAs: 'knNearScreen' })
export class NearScreen {
  readonly isNear = signal(false);

  constructor() {
    const observer = new IntersectionObserver(
      ([{ isIntersecting }]) => {
        if (!isIntersecting) return;
        this.isNear.set(true);
        observer.disconnect();
      },
      { rootMargin: '100%', scrollMargin: '100%' },
    );
    observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
