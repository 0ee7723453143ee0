import { DestroyRef, Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { GuardsCheckEnd, NavigationStart, Router } from '@angular/router';
import { PageHistory } from '@app/core/page-history';
import { PageLife } from '@library/foundation/device/page-life';
import { SessionStorageWrapper } from '@library/foundation/device/storage-wrapper';

/** What a page was left with, by what it showed. */
interface LeftPage {
  url: string;
  places: Record<string, unknown>;
}

/** Something that is shown, and that the user can be anywhere in. */
interface Shown {
  thing: () => string;
  read: () => unknown;
}

/** Over a reload. */
const storageKey = 'VeldraLeftPage';

/** Knows where the user stood on each page of the browser's history, for the way back. */
@Service()
export class KeptPlaces {
  private readonly router = inject(Router);
  private readonly history = inject(PageHistory);
  private readonly storage = inject(SessionStorageWrapper);
  /** The router numbers its navigations, and the history keeps the number of the one that led to each page. */
  private readonly pages = new Map<number, LeftPage>();
  private readonly shown = new Set<Shown>();

  constructor() {
    this.recall();
    let origin = 0;
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) origin = this.history.target ?? 0;
      // Not before: a step back may only close a dialog, or be refused.
      if (!(event instanceof GuardsCheckEnd && event.shouldActivate)) return;
      this.leave();
      const page = this.pages.get(origin);
      // The numbers begin anew with each start of the application.
      if (page?.url === event.url) this.pages.set(event.id, page);
    });
    PageLife.left
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.storage.setItem(storageKey, JSON.stringify(this.leave() ?? null)));
  }

  /**
   * `thing` names what is shown, and nothing else on the page. Answers with the place where the user left it, when the
   * history leads back there.
   */
  keep<Place>(owner: DestroyRef, thing: () => string, read: () => Place): Place | undefined {
    const shown = { thing, read };
    this.shown.add(shown);
    owner.onDestroy(() => this.shown.delete(shown));
    return this.pages.get(this.current?.id ?? 0)?.places[thing()] as Place | undefined;
  }

  private get current() {
    return this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
  }

  private leave(): LeftPage | undefined {
    const { id } = this.router.lastSuccessfulNavigation() ?? {};
    if (!id) return undefined;
    const places = { ...this.pages.get(id)?.places };
    for (const { thing, read } of this.shown) places[thing()] = read();
    const page = { url: this.router.url, places };
    this.pages.set(id, page);
    return page;
  }

  private recall(): void {
    const page = JSON.parse(this.storage.getItem(storageKey) ?? 'null') as LeftPage | null;
    const { id, finalUrl } = this.current ?? {};
    if (id && page?.url === finalUrl?.toString()) this.pages.set(id, page!);
  }
}
