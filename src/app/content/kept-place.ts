import { DestroyRef, Directive, HostAttributeToken, afterNextRender, inject } from '@angular/core';
import { Panel } from '@library/kit/panel/panel';
import { KeptPlaces } from './kept-places';

const patience = 3000;

/**
 * Shows who comes back with the browser's button the place where they left. A panel that can stand on the same page as
 * another has a name of its own.
 */
@Directive({ selector: 'kn-panel[kvKeptPlace]' })
export class KeptPlace {
  private readonly panel = inject(Panel);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    const name = `panel ${inject(new HostAttributeToken('kvKeptPlace'))}`;
    const place = inject(KeptPlaces).keep(name, () => this.panel.scrollableContainer.scrollTop);
    if (place) afterNextRender(() => this.goTo(place));
  }

  /** Texts and pictures still arrive, also above the place; the user may choose another meanwhile. */
  private goTo(place: number): void {
    const area = this.panel.scrollableContainer;
    const going = new AbortController();
    const { signal } = going;
    const stop = () => going.abort();
    const growth = new ResizeObserver(() => (area.scrollTop = place));
    for (const part of area.children) growth.observe(part);
    for (const event of ['wheel', 'pointerdown', 'keydown']) area.addEventListener(event, stop, { signal });
    signal.addEventListener('abort', () => growth.disconnect());
    setTimeout(stop, patience);
    this.destroyRef.onDestroy(stop);
  }
}
