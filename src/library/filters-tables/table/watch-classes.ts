/*
 * Reads the classes of the host element at once and after each change of its class attribute;
 * comparing them joined keeps readers asleep when the same ones are written again.
 */
import { DestroyRef, ElementRef, Signal, inject, signal } from '@angular/core';

/** The classes that a page puts on the component that asks. */
export function watchClasses(): Signal<readonly string[]> {
  const { classList }: Element = inject(ElementRef).nativeElement;
  const read = () => [...classList];
  const classes = signal<readonly string[]>(read(), { equal: (a, b) => a.join() === b.join() });
  const observer = new MutationObserver(() => classes.set(read()));
  observer.observe(inject(ElementRef).nativeElement, { attributeFilter: ['class'] });
  inject(DestroyRef).onDestroy(() => observer.disconnect());
  return classes.asReadonly();
}
