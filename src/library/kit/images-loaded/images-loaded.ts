import {
  ApplicationRef,
  DestroyRef,
  Directive,
  ElementRef,
  afterNextRender,
  inject,
  output,
} from '@angular/core';

/** Tells once when every image below its host can be seen, or has failed. */
@Directive({ selector: '[imagesLoaded]' })
export class ImagesLoaded {
  readonly done = output<void>();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly application = inject(ApplicationRef);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    afterNextRender(() => void this.wait());
  }

  private async wait(): Promise<void> {
    // Texts of data bring their images later.
    await this.application.whenStable();
    const images = [...this.host.querySelectorAll('img')].filter(({ src }) => src && !src.includes('base64'));
    await Promise.allSettled(images.map(load));
    if (!this.destroyRef.destroyed) this.done.emit();
  }
}

function load(image: HTMLImageElement): Promise<void> {
  // Nobody scrolls to it.
  image.loading = 'eager';
  return image.decode();
}
