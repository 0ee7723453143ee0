import {
  DestroyRef,
  Directive,
  ElementRef,
  HostAttributeToken,
  afterNextRender,
  inject,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { holdPlace } from '@library/kit/panel/hold-place';
import { KeptPlaces } from './kept-places';

/** What stood at the upper edge of a panel: the pixels above it may be others next time, as the width of a phone may. */
interface Place {
  /** From the panel inwards, each by its number among its neighbours. */
  way: number[];
  /** Below the edge, or above it when negative. */
  distance: number;
}

/**
 * Shows who comes back with the browser's button the place where they left. A panel that can stand on the same page as
 * another has a name of its own.
 */
@Directive({ selector: '[kvKeptPlace]' })
export class KeptPlace {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    // The page of a record may hold a list in a list.
    const depth = inject(ActivatedRoute).snapshot.pathFromRoot.length;
    const name = `panel ${inject(new HostAttributeToken('kvKeptPlace'))} ${depth}`;
    const place = inject(KeptPlaces).keep(name, () => findPlace(this.area));
    if (place) afterNextRender(() => this.goTo(place));
  }

  /** Of a panel, or of the one that a list of records has. */
  private get area(): Element {
    const { host } = this;
    return (host.localName === 'kn-panel' ? host : host.querySelector('kn-panel')!).firstElementChild!;
  }

  /** Texts, rows and pictures still arrive, also above the place; the user may choose another meanwhile. */
  private goTo({ way, distance }: Place): void {
    const { area } = this;
    const holding = holdPlace(area, () => {
      // Of a list that is shorter, or still arrives, the last one.
      const inward = (part: Element, number: number) =>
        partsOf(part)[number] ?? part.lastElementChild ?? part;
      area.scrollTop += distanceOf(way.reduce(inward, area), area) - distance;
    });
    this.destroyRef.onDestroy(() => holding.abort());
  }
}

/** A table shows the same rows in every layout. */
const partsOf = (part: Element): Element[] =>
  Array.from(part.localName === 'kn-table' ? part.querySelectorAll('[data-row]') : part.children);

const distanceOf = (part: Element, area: Element) =>
  part.getBoundingClientRect().top - area.getBoundingClientRect().top;

/** What scrolls by itself, like a document, keeps what is seen of it. */
const hasOwnPlace = (part: Element) =>
  part.scrollHeight > part.clientHeight && getComputedStyle(part).overflowY !== 'visible';

function findPlace(area: Element): Place | undefined {
  if (!area.scrollTop) return undefined;
  const edge = area.getBoundingClientRect().top;
  const way: number[] = [];
  let part = area;
  do {
    const parts = partsOf(part);
    const number = parts.findIndex(
      (inner) => inner.getBoundingClientRect().bottom > edge && getComputedStyle(inner).position !== 'sticky',
    );
    if (number < 0) break;
    way.push(number);
    part = parts[number];
  } while (distanceOf(part, area) < 0 && !hasOwnPlace(part));
  return { way, distance: distanceOf(part, area) };
}
