import {
  DestroyRef,
  Directive,
  ElementRef,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { Image, PublishedContent } from '@sdk';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { CarouselPage } from '@library/kit/carousel/carousel-page';

/** A picture as a project publishes it. */
export interface PublishedImage extends Image {
  title?: string;
  description?: string;
}

/**
 * Shows a published picture in the size in which it is drawn. It loads when it, or its page of a carousel, is about to
 * show. Styles give its element a size, so that it keeps its place before it arrives.
 */
@Directive({
  selector: 'img[knPicture]',
  host: {
    alt: '',
    loading: 'lazy',
    decoding: 'async',
    draggable: 'false',
    '[attr.src]': 'address()',
  },
})
export class Picture {
  readonly knPicture = input.required<PublishedImage>();

  private readonly content = inject(PublishedContent);
  private readonly page = inject(CarouselPage, { optional: true });
  private readonly window = inject(WindowWrapper);
  private readonly drawnWidth = signal(0);

  /** Keeps the widest that was needed: a larger picture can be shown smaller. */
  private readonly width = linkedSignal<number, number>({
    source: () => (this.page && !this.page.isNear() ? 0 : this.drawnWidth()),
    computation: (width, former) => Math.max(width, former?.value ?? 0),
  });
  protected readonly address = computed(() => {
    const width = this.width() * Math.min(this.window.devicePixelRatio, 2);
    return width ? this.content.buildImageUrl(this.knPicture(), { width }) : undefined;
  });

  constructor() {
    const size = new ResizeObserver(([{ contentRect }]) => this.drawnWidth.set(contentRect.width));
    size.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => size.disconnect());
  }
}
