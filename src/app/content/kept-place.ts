import { DestroyRef, Directive, HostAttributeToken, afterNextRender, inject } from '@angular/core';
import { holdPlace } from '@library/kit/panel/hold-place';
import { Panel } from '@library/kit/panel/panel';
import { KeptPlaces } from './kept-places';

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
    const holding = holdPlace(area, () => (area.scrollTop = place));
    this.destroyRef.onDestroy(() => holding.abort());
  }
}
