import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  booleanAttribute,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { DOMEventHandler } from '@library/foundation/device/dom-event-handler';
import { Place, findPlace, goToPlace } from './place';

const rest = 100;

/**
 * Fills its place and scrolls its content. Classes on it: `container` fills the positioned parent, `col` lays the
 * content out as a column, `stretch` makes the content at least as high as the panel, `scroll-all` scrolls
 * sideways too, `locked` not at all.
 */
@Component({
  selector: 'kn-panel',
  template: `<div #container class="content" [class.kn-scrolls]="scrollable()"><ng-content /></div>`,
  styleUrl: './panel.css',
  host: { class: 'kn-fills kn-ends' },
})
export class Panel {
  readonly scrollable = input(true);
  /** So many pixels before its end a list may ask for its next page. */
  readonly bottomThreshold = input<number>();
  /** Draws the panel anew after scrolling, for web views that leave parts of it blank. */
  readonly forceReflow = input(false, { transform: booleanAttribute });

  /** The pixels left below the visible part, once they are within the threshold. */
  readonly scrollBottom = output<number>();
  readonly scrollStop = output<true>();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private lastPosition = 0;
  private stopping?: ReturnType<typeof setTimeout>;
  private width = 0;
  private place?: Place;

  constructor() {
    const events = inject(DOMEventHandler);
    const destroy = inject(DestroyRef);
    // Firefox gives a new panel the position of the one that stood in its place.
    afterNextRender(() => this.scrollableContainer.scrollTo(0, 0));
    // Not in the template, where each scroll event would redraw the panel.
    afterNextRender(() =>
      events.register({
        event: 'scroll',
        element: this.scrollableContainer,
        listener: () => this.follow(),
        debounceTime: rest,
        destroy,
      }),
    );
    const size = new ResizeObserver(() => this.fit());
    afterNextRender(() => size.observe(this.scrollableContainer));
    destroy.onDestroy(() => {
      clearTimeout(this.stopping);
      size.disconnect();
    });
  }

  get scrollableContainer(): HTMLElement {
    return this.container().nativeElement;
  }

  /** Only a panel that reports scrolling has one; others never ask for more content. */
  get hasScrollBar(): boolean {
    const { scrollHeight, clientHeight } = this.scrollableContainer;
    return this.reportsScrolling() && scrollHeight > clientHeight;
  }

  reflow(): void {
    this.host.style.display = 'none';
    const height = this.host.offsetHeight;
    this.host.style.display = '';
    console.warn('forced reflow on scrollable container', height);
  }

  /** Laid out for another width, as on a phone that is turned, it goes on showing what it showed. */
  private fit(): void {
    const { clientWidth } = this.scrollableContainer;
    if (!clientWidth || clientWidth === this.width) return;
    this.width = clientWidth;
    if (this.place) goToPlace(this.scrollableContainer, this.place);
  }

  private follow(): void {
    this.place = findPlace(this.scrollableContainer);
    if (!this.reportsScrolling()) return;
    clearTimeout(this.stopping);
    this.stopping = setTimeout(() => this.stop(), rest);
    this.reportBottom();
  }

  private reportBottom(): void {
    const { scrollTop, scrollHeight, clientHeight } = this.scrollableContainer;
    const threshold = this.bottomThreshold();
    if (threshold === undefined || scrollTop === this.lastPosition) return;
    this.lastPosition = scrollTop;
    const remaining = scrollHeight - scrollTop - clientHeight;
    if (remaining <= threshold) this.scrollBottom.emit(remaining);
  }

  private stop(): void {
    if (this.forceReflow()) this.reflow();
    this.scrollStop.emit(true);
  }

  private reportsScrolling(): boolean {
    const locked = this.host.classList.contains('locked');
    return !locked && this.scrollable() && (this.forceReflow() || this.bottomThreshold() !== undefined);
  }
}
