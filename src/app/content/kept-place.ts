import { Location } from '@angular/common';
import { DestroyRef, Directive, Service, afterNextRender, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { Panel } from '@library/kit/panel/panel';
import { filter } from 'rxjs';

/** How far down each page of the browser's history was read. */
@Service()
class KeptPlaces {
  readonly tops = new Map<unknown, number>();
}

const patience = 3000;

/** Shows who comes back with the browser's button the place where they left. */
@Directive({ selector: 'kn-panel[kvKeptPlace]' })
export class KeptPlace {
  private readonly panel = inject(Panel);
  private readonly router = inject(Router);
  private readonly places = inject(KeptPlaces).tops;
  private readonly destroyRef = inject(DestroyRef);
  /** The router counts the pages of the history. */
  private readonly page = (inject(Location).getState() as { ɵrouterPageId?: number } | null)?.ɵrouterPageId;

  constructor() {
    const navigation = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    const isBack = navigation?.trigger === 'popstate';
    const place = isBack ? this.places.get(this.page) : undefined;
    if (place) afterNextRender(() => this.goTo(place));
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.places.set(this.page, this.panel.scrollableContainer.scrollTop));
  }

  /** Texts and pictures still arrive, until the place exists or the user has chosen another. */
  private goTo(place: number): void {
    const area = this.panel.scrollableContainer;
    const going = new AbortController();
    const { signal } = going;
    const stop = () => going.abort();
    const growth = new ResizeObserver(() => {
      area.scrollTop = place;
      if (area.scrollTop >= place - 1) stop();
    });
    for (const part of area.children) growth.observe(part);
    for (const event of ['wheel', 'pointerdown', 'keydown']) area.addEventListener(event, stop, { signal });
    signal.addEventListener('abort', () => growth.disconnect());
    setTimeout(stop, patience);
    this.destroyRef.onDestroy(stop);
  }
}
