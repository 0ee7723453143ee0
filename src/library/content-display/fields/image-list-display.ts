/*
 * Shows the pictures of a field as pages of a carousel, and nothing at all for an empty list. A
 * single picture gets a null interval, since there is no other to turn to.
 */
import { Component, computed } from '@angular/core';
import { Carousel } from '@library/kit/carousel/carousel';
import { CarouselPage } from '@library/kit/carousel/carousel-page';
import { Picture, PublishedImage } from '../picture/picture';
import { ListDisplay } from './list-display';

/** Pictures that turn by themselves, in frames of one shape. */
@Component({
  selector: 'kn-image-list-display',
  imports: [Carousel, CarouselPage, Picture],
  template: `
    @if (items().length) {
      <kn-carousel [interval]="items().length > 1 ? 8000 : null">
        @for (image of items(); track $index) {
          <kn-carousel-page>
            <img
              [knPicture]="image"
              [alt]="image.title || image.description || ''"
              [style.aspect-ratio]="shape()"
            />
          </kn-carousel-page>
        }
      </kn-carousel>
    }
  `,
  styles: `
    img {
      display: block;
      width: 100%;
      object-fit: scale-down;
    }
  `,
})
export class ImageListDisplay extends ListDisplay<PublishedImage> {
  protected readonly shape = computed(() => {
    const { minWidth, minHeight } = this.field() ?? {};
    // Both sizes have to be set and above zero, or the frame is twice as wide as high: 400 by 300
    // gives about 1.33, 400 alone gives 2.
    return minWidth && minHeight ? minWidth / minHeight : 2;
  });
}
