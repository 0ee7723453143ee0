import { DestroyRef } from '@angular/core';
import { Subject } from 'rxjs';

export interface IntersectionChange {
  isIntersecting: boolean;
  target: Element;
}

interface TrackerOptions {
  /** What covers the top of the container. */
  offsetTop?: number;
  /** The whole rest of the container when absent. */
  zoneHeight?: number;
  destroyRef?: DestroyRef;
}

/** Tells which of the observed elements stands where the user reads: in a band at the top of the container. */
export class ScrollIntersectionTracker {
  private readonly observer: IntersectionObserver;
  private readonly observed = new Set<Element>();
  /** In the order in which they came in. */
  private readonly inside = new Set<Element>();

  readonly intersectionChanges = new Subject<IntersectionChange>();

  constructor(scrollContainer: Element, { offsetTop = 0, zoneHeight = 0, destroyRef }: TrackerOptions = {}) {
    const top = Math.max(0, offsetTop - 1);
    const bottom = Math.max(0, scrollContainer.clientHeight - offsetTop - zoneHeight);
    this.observer = new IntersectionObserver((entries) => this.onIntersectionChange(entries), {
      root: scrollContainer,
      rootMargin: `${-top}px 0px ${-bottom}px 0px`,
    });
    destroyRef?.onDestroy(() => this.disconnect());
  }

  observe(element: Element): void {
    if (this.observed.has(element)) return;
    this.observed.add(element);
    this.observer.observe(element);
  }

  unobserve(element: Element): void {
    if (this.observed.delete(element)) this.observer.unobserve(element);
  }

  disconnect(): void {
    this.observer.disconnect();
    this.intersectionChanges.complete();
  }

  private onIntersectionChange(entries: IntersectionObserverEntry[]): void {
    for (const { isIntersecting, target } of entries) {
      if (isIntersecting) {
        this.inside.add(target);
      } else {
        this.inside.delete(target);
        this.intersectionChanges.next({ isIntersecting, target });
      }
    }
    const latest = [...this.inside].at(-1);
    if (latest) this.intersectionChanges.next({ isIntersecting: true, target: latest });
  }
}
