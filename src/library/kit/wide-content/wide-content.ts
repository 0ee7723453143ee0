import { Component, DestroyRef, ElementRef, afterNextRender, inject, signal, viewChild } from '@angular/core';

/** Scrolls sideways what is wider than its place, with a shadow at the edge where it goes on. */
@Component({
  selector: 'kn-wide-content',
  template: `
    <ng-content />
    <div class="layer">
      <span class="end" #end></span>
      @if (goesOn()) {
        <span class="shadow"></span>
      }
    </div>
  `,
  styleUrl: './wide-content.css',
  host: { class: 'kn-sideways' },
})
export class WideContent {
  private readonly end = viewChild.required<ElementRef<Element>>('end');
  protected readonly goesOn = signal(false);

  constructor() {
    // Whoever scrolls, this element or a panel around it.
    const sight = new IntersectionObserver(
      (entries) => this.goesOn.set(!entries.at(-1)!.isIntersecting),
      // Above and below the screen it knows already.
      { rootMargin: '100% 0%', scrollMargin: '100% 0%' },
    );
    afterNextRender(() => sight.observe(this.end().nativeElement));
    inject(DestroyRef).onDestroy(() => sight.disconnect());
  }
}
