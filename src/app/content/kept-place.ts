import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { findPlace, goToPlace } from '@library/kit/panel/place';
import { KeptPlaces } from './kept-places';

/** Shows who comes back with the browser's button the place where they left. */
@Directive({ selector: '[kvKeptPlace]' })
export class KeptPlace {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  constructor() {
    const route = inject(ActivatedRoute);
    // The parameters of a list change while it stays.
    const address = () =>
      route.snapshot.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path)).join('/');
    const place = inject(KeptPlaces).keep(inject(DestroyRef), address, () => findPlace(this.area));
    if (place) afterNextRender(() => goToPlace(this.area, place));
  }

  /** Of a panel, or of the one that a list of records has. */
  private get area(): Element {
    const { host } = this;
    return (host.localName === 'kn-panel' ? host : host.querySelector('kn-panel')!).firstElementChild!;
  }
}
