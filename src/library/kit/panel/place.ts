import { isNotNull } from '@sdk';
import { scrolls } from './areas';
import { holdPlace } from './hold-place';

/** One of them will still be there. */
const mostRecords = 100;

/** What stood at the upper edge of a panel: the pixels above it may be others next time, as the width of a phone may. */
export interface Place {
  /**
   * From the panel inwards, each by its number among its neighbours. Records are known by their ids, with those that
   * follow: the first may have left the list.
   */
  way: (number | string[])[];
  /** Below the edge, or above it when negative. */
  distance: number;
  /** How far a wide list was moved to the side. */
  left: number;
}

/** Texts, rows and pictures still arrive, also above the place; the user may choose another meanwhile. */
export function goToPlace(area: Element, { way, distance, left }: Place): void {
  // Of a list that is shorter, or still arrives, the last one.
  const inward = (part: Element, step: number | string[]) =>
    findPart(part, step) ?? part.lastElementChild ?? part;
  holdPlace(area, () => {
    area.scrollTop += distanceOf(way.reduce(inward, area), area) - distance;
    area.scrollLeft = left;
  });
}

function findPart(part: Element, step: number | string[]): Element | undefined {
  const parts = partsOf(part);
  if (typeof step === 'number') return parts[step];
  const numbers = new Map(parts.map((row, number) => [recordOf(row), number]));
  const kept = step.flatMap((id) => numbers.get(id) ?? []);
  // A record that has moved has left its neighbour behind.
  return parts[kept.find((number, index) => kept[index + 1] === number + 1) ?? kept[0] ?? parts.length - 1];
}

const recordOf = (row: Element | undefined) => (row as HTMLElement | undefined)?.dataset['record'];

/** A table shows the same rows in every layout. */
const partsOf = (part: Element): Element[] =>
  Array.from(part.localName === 'kn-table' ? part.querySelectorAll('[data-row]') : part.children);

const distanceOf = (part: Element, area: Element) =>
  part.getBoundingClientRect().top - area.getBoundingClientRect().top;

export function findPlace(area: Element): Place | undefined {
  const { scrollTop, scrollLeft: left } = area;
  if (!scrollTop) return left ? { way: [], distance: 0, left } : undefined;
  const edge = area.getBoundingClientRect().top;
  const way: Place['way'] = [];
  let part = area;
  do {
    const parts = partsOf(part);
    const number = parts.findIndex(
      (inner) => inner.getBoundingClientRect().bottom > edge && getComputedStyle(inner).position !== 'sticky',
    );
    if (number < 0) break;
    part = parts[number];
    const records = parts.slice(number, number + mostRecords).map(recordOf);
    way.push(recordOf(part) === undefined ? number : records.filter(isNotNull));
    // What scrolls by itself, like a document, keeps what is seen of it.
  } while (distanceOf(part, area) < 0 && !scrolls(part));
  return { way, distance: distanceOf(part, area), left };
}
