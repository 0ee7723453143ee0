import { Directive, ElementRef, HostAttributeToken, afterNextRender, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { findPlace, goToPlace } from '@library/kit/panel/place';
import { KeptPlaces } from './kept-places';

/**
 * Shows who comes back with the browser's button the place where they left. A panel that can stand on the same page as
 * another has a name of its own.
 */
@Directive({ selector: '[kvKeptPlace]' })
export class KeptPlace {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  constructor() {
    // The page of a record may hold a list in a list.
    const depth = inject(ActivatedRoute).snapshot.pathFromRoot.length;
    const name = `panel ${inject(new HostAttributeToken('kvKeptPlace'))} ${depth}`;
    const place = inject(KeptPlaces).keep(name, () => findPlace(this.area));
    if (place) afterNextRender(() => goToPlace(this.area, place));
  }

  /** Of a panel, or of the one that a list of records has. */
  private get area(): Element {
    const { host } = this;
    return (host.localName === 'kn-panel' ? host : host.querySelector('kn-panel')!).firstElementChild!;
  }
}
