import { Signal, computed, effect, signal } from '@angular/core';

const first = 60;
const step = 48;
const pause = 50;

/** Of a long list the first items are there at once; the others follow, and nobody waits for them. */
export function drawBitByBit<Item>(items: () => readonly Item[]): Signal<readonly Item[]> {
  const count = signal(first);
  effect((onCleanup) => {
    if (count() >= items().length) return;
    const drawing = setTimeout(() => count.update((drawn) => drawn + step), pause);
    onCleanup(() => clearTimeout(drawing));
  });
  return computed(() => items().slice(0, count()));
}
