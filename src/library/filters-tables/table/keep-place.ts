import { areaAround } from '@library/kit/panel/areas';
import { ElementRef, Injector, Signal, afterNextRender, effect, inject, untracked } from '@angular/core';

/** A list that is laid out anew goes on showing the rows that it showed. */
export function keepPlace(layout: Signal<unknown>): void {
  const host: Element = inject(ElementRef).nativeElement;
  const injector = inject(Injector);
  const rowsOf = () => [...host.querySelectorAll('[data-row]')];
  let former: unknown;
  effect(() => {
    const isChanged = former !== undefined && former !== layout();
    former = layout();
    if (!isChanged) return;
    // The former layout is still there, and its height no longer counts once the new one is drawn.
    const scrollable = untracked(() => areaAround(host));
    if (!scrollable?.scrollTop) return;
    const top = scrollable.getBoundingClientRect().top;
    const first = rowsOf().findIndex((row) => row.getBoundingClientRect().bottom > top);
    const toPlace = () => rowsOf()[first]?.scrollIntoView({ block: 'start' });
    if (first > 0) afterNextRender(toPlace, { injector });
  });
}
