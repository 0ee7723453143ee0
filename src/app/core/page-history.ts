import { Location } from '@angular/common';
import { Service, inject } from '@angular/core';
import {
  Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationSkipped,
  NavigationStart,
  Router,
} from '@angular/router';

/** What the router keeps with each page of the browser's history. */
interface PageState {
  /** Of the navigation that led there last. */
  navigationId?: number;
  /** From 0 on. The router has no public name for it. */
  ɵrouterPageId?: number;
}

/** The browser's history: on which of its pages the user stands, which one came before, and how they are called. */
@Service()
export class PageHistory {
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  /** By the router's count. */
  private readonly addresses = new Map<number, string>();
  /** The number of the page that shows. */
  private shown = 0;
  /** How many numbers a typed address lies beyond it. */
  private typed = 0;

  constructor() {
    this.router.events.subscribe((event) => this.follow(event));
  }

  /** By which the router knows the browser's page; none where an address was typed, and no navigation has led yet. */
  get page(): number | undefined {
    return this.state.navigationId;
  }

  /** The page to which the running navigation steps back or on; none for links and typed addresses. */
  get target(): number | undefined {
    return this.router.currentNavigation()?.trigger === 'popstate' ? this.page : undefined;
  }

  /** A step back would leave the application. */
  get isFirst(): boolean {
    return this.state.ɵrouterPageId === 0;
  }

  /** The address of the page before. */
  get former(): string | undefined {
    return this.addresses.get((this.state.ɵrouterPageId ?? 0) - 1);
  }

  back(): void {
    this.location.back();
  }

  /** Calls the page by another address, without opening that. */
  rename(url: string): void {
    this.location.replaceState(url, '', this.state);
    this.remember(url);
  }

  private get state(): PageState {
    return (this.location.getState() as PageState | null) ?? {};
  }

  private remember(url: string): void {
    const { ɵrouterPageId: number } = this.state;
    if (number !== undefined) this.addresses.set(number, url);
  }

  /**
   * The router counts how far to go back when the user does not leave after all. It has no number for the page that a
   * typed address makes, and would leave a wrong address over the screen.
   */
  private follow(event: Event): void {
    if (event instanceof NavigationStart) {
      if (event.navigationTrigger === 'popstate' && !event.restoredState) this.numberTyped();
    } else if (event instanceof NavigationEnd) {
      this.remember(this.router.url);
      this.shown = this.state.ɵrouterPageId ?? this.shown;
      this.typed = 0;
    } else if (event instanceof NavigationSkipped) {
      // Whoever has typed an address has gone back to the screen before it was left.
      this.typed = 0;
      // A link to the page that shows makes another one: the router goes on counting both as one.
      if (this.state.ɵrouterPageId === undefined) this.number(this.shown);
    } else if (event instanceof NavigationCancel) {
      if (event.code !== NavigationCancellationCode.SupersededByNewNavigation) this.typed = 0;
    }
  }

  private numberTyped(): void {
    const { ɵrouterPageId: known } = this.state;
    // The way back to one that was typed before.
    if (known !== undefined) this.typed = known - this.shown;
    else this.number(this.shown + ++this.typed);
  }

  private number(page: number): void {
    const state: PageState = { ɵrouterPageId: page };
    this.location.replaceState(this.location.path(true), '', state);
  }
}
