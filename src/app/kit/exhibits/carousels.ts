/*
 * Shows carousels that must be seen to the end or turn by themselves, and drawers. Three signals
 * hold the state of the page: one switches the error marks of the first carousel, one keeps the
 * note that it writes once all is seen, and one opens and closes the first drawer. The second
 * drawer is bound to none of them.
 */
import { Component, signal } from '@angular/core';
import { Carousel } from '@library/kit/carousel/carousel';
import { CarouselPage } from '@library/kit/carousel/carousel-page';
import { Drawer } from '@library/kit/drawer/drawer';
import { Message } from '@library/kit/message/message';
import { Checkbox } from '@library/inputs/checkbox/checkbox';

@Component({
  selector: 'kv-carousels-exhibit',
  imports: [Carousel, CarouselPage, Checkbox, Drawer, Message],
  template: `
    <section>
      <h2>Every page must be seen</h2>
      <kn-carousel required [showError]="showError()" (viewed)="result.set('All seen')">
        @for (text of texts; track text) {
          <kn-carousel-page
            ><kn-message class="info raised" icon="infoSolid" [content]="text"
          /></kn-carousel-page>
        }
      </kn-carousel>
      <button type="button" class="kn-button secondary" (click)="showError.set(!showError())">
        Mark what is missing
      </button>
      <output>{{ result() }}</output>
    </section>
    <section>
      <h2>Turns by itself</h2>
      <kn-carousel [interval]="3000">
        @for (text of texts; track text) {
          <kn-carousel-page
            ><div class="picture">{{ $index + 1 }}</div></kn-carousel-page
          >
        }
      </kn-carousel>
    </section>
    <section>
      <h2>Drawers</h2>
      <button type="button" class="kn-button secondary" (click)="isOpen.set(true)">Filters</button>
      <kn-drawer [(open)]="isOpen">
        <header class="kn-app-bar"><h2>Filters</h2></header>
        <kn-checkbox class="row" label="Open" />
        <kn-checkbox class="row" label="Closed" />
        <button type="button" class="kn-button done" (click)="isOpen.set(false)">Done</button>
      </kn-drawer>
      <kn-drawer showHandle>
        <header class="kn-app-bar"><h2>Sections</h2></header>
      </kn-drawer>
    </section>
  `,
  styleUrl: './exhibit.css',
  styles: `
    kn-carousel {
      width: 100%;
    }

    .picture {
      display: grid;
      place-items: center;
      height: 10rem;
      background: var(--kn-ground);
      font-size: 3rem;
    }

    .row {
      padding: 0.75rem 1rem;
    }

    .done {
      margin: 1rem;
    }
  `,
})
export class CarouselsExhibit {
  /**
   * Both carousels make a page of each text, so the second one counts from 1 to 3. The texts are
   * also the keys of the loops and have to differ. The middle one is a single string, its
   * sentences repeated three times, to put a long page between two short ones.
   */
  protected readonly texts = [
    'Wear your helmet on the whole site.',
    'The crane moves between 7 and 9 in the morning. Keep clear of the yard, and wait for the signal of the banksman before you cross it. '.repeat(
      3,
    ),
    'Report what is broken.',
  ];
  protected readonly showError = signal(false);
  /**
   * Bound both ways: the buttons set it, and the drawer writes it back when it closes by itself.
   */
  protected readonly isOpen = signal(false);
  protected readonly result = signal('');
}
