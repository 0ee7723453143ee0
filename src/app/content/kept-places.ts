import { DestroyRef, Service, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';

/** What a page was left with, by the names of its places. */
interface LeftPage {
  url: string;
  places: Map<string, unknown>;
}

/** Knows where the user stood on each page of the browser's history, for the way back. */
@Service()
export class KeptPlaces {
  private readonly router = inject(Router);
  /** The router numbers its navigations, and the history keeps the number of the one that led to each page. */
  private readonly pages = new Map<number, LeftPage>();
  private readonly readers = new Map<string, () => unknown>();

  constructor() {
    this.router.events.subscribe((event) => {
      if (!(event instanceof NavigationStart)) return;
      this.leave();
      const page = this.pages.get(event.restoredState?.navigationId ?? 0);
      // The numbers begin anew with each start of the application.
      if (page?.url === event.url) this.pages.set(event.id, page);
    });
  }

  /** Call it in a constructor. Answers with the place where the user left this page, when the history leads back to it. */
  keep<Place>(name: string, read: () => Place): Place | undefined {
    this.readers.set(name, read);
    inject(DestroyRef).onDestroy(() => {
      if (this.readers.get(name) === read) this.readers.delete(name);
    });
    const { id = 0 } = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation() ?? {};
    return this.pages.get(id)?.places.get(name) as Place | undefined;
  }

  private leave(): void {
    const { id } = this.router.lastSuccessfulNavigation() ?? {};
    if (!id) return;
    const places = new Map(this.pages.get(id)?.places);
    for (const [name, read] of this.readers) places.set(name, read());
    this.pages.set(id, { url: this.router.url, places });
  }
}
