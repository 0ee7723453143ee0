import {
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '../icon/icon';
import { Members } from '@library/foundation/members';
import type { CarouselPage } from './carousel-page';

/** In pixels: a finger finds no smaller dot, and the two arrows take the room of four. */
const leastDot = 24;
const arrows = 4;

/** Shows one of its `kn-carousel-page` children at a time; the user turns them, or a timer does. */
@Component({
  selector: 'kn-carousel',
  imports: [Icon, TranslatePipe],
  templateUrl: './carousel.html',
  styleUrl: './carousel.css',
})
export class Carousel {
  /** Milliseconds until the next page shows by itself; none or 0 leaves the turning to the user. */
  readonly interval = input<number | null>();
  /** The user must have seen every page; pages that turned by themselves don't count. */
  readonly required = input(false, { transform: booleanAttribute });
  /** Marks the pages that the user has not seen. */
  readonly showError = input(false, { transform: booleanAttribute });

  /** Every page was seen, of a carousel that requires it. */
  readonly viewed = output<true>();

  readonly members = new Members<CarouselPage>();
  readonly pages = this.members.list;
  readonly shown = linkedSignal<readonly CarouselPage[], CarouselPage | undefined>({
    source: this.pages,
    computation: (pages, previous) => pages.find((page) => page === previous?.value) ?? pages[0],
  });

  /** Dots that cannot be told apart, nor pressed, give way to a count. */
  protected readonly isTooLong = computed(() => this.width() < (this.pages().length + arrows) * leastDot);
  protected readonly number = computed(() => this.pages().indexOf(this.shown()!) + 1);
  protected readonly unseen = computed(() => this.pages().filter((page) => !page.isSeen()).length);
  protected readonly keys = SharedTermsTK;
  private readonly width = signal(Infinity);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private timer?: ReturnType<typeof setInterval>;

  constructor() {
    const size = new ResizeObserver(([{ contentRect }]) => this.width.set(contentRect.width));
    size.observe(this.host);
    inject(DestroyRef).onDestroy(() => size.disconnect());
    afterRenderEffect(() => this.required() && this.pages().length && untracked(() => this.open()));
    effect((onCleanup) => {
      this.startTimer(this.interval());
      onCleanup(() => clearInterval(this.timer));
    });
  }

  activate(index: number): void {
    const page = this.pages()[index];
    this.shown.set(page);
    if (this.required()) this.see(page);
    this.startTimer(this.interval());
  }

  next(): void {
    this.activate(this.neighbour(1));
  }

  back(): void {
    this.activate(this.neighbour(-1));
  }

  protected dotOf(page: CarouselPage) {
    const isShown = page === this.shown();
    const isSeen = page.isSeen();
    const isMissed = this.showError() && !isSeen;
    return {
      icon: isShown || isMissed ? 'radioSolid' : isSeen ? 'success' : 'radioDot',
      hoverIcon: isSeen ? 'successSolid' : 'radioSolid',
      colour: isMissed ? 'error' : isShown ? 'primary' : isSeen ? 'success' : 'light',
    };
  }

  /** The page that a carousel opens with counts as seen. */
  private open(): void {
    const pages = this.pages();
    this.see(pages.find((page) => page.isSeen()) ?? this.shown());
  }

  private see(page: CarouselPage | undefined): void {
    page?.isSeen.set(true);
    if (this.pages().every((other) => other.isSeen())) this.viewed.emit(true);
  }

  private startTimer(interval: number | null | undefined): void {
    clearInterval(this.timer);
    if (interval) this.timer = setInterval(() => this.turn(), interval);
  }

  /** Whoever reads with the keyboard turns the pages himself. */
  private turn(): void {
    if (!this.host.querySelector(':focus-visible')) this.shown.set(this.pages()[this.neighbour(1)]);
  }

  private neighbour(step: number): number {
    const pages = this.pages();
    return pages.length && (pages.indexOf(this.shown()!) + step + pages.length) % pages.length;
  }
}
