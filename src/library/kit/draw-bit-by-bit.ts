import { Signal, computed, effect, signal } from '@angular/core';

const first = 60;
const longest = 960;
const pause = 50;

/**
 * Of a long list the first items are there at once; the others follow, and nobody waits for them. Each step goes through
 * all items before it as well: it doubles them, until one would hold up who reads already.
 */
export function drawBitByBit<Item>(items: () => readonly Item[]): Signal<readonly Item[]> {
  const count = signal(first);
  effect((onCleanup) => {
    if (count() >= items().length) return;
    const drawing = setTimeout(() => count.update((drawn) => drawn + Math.min(drawn, longest)), pause);
    onCleanup(() => clearTimeout(drawing));
  });
  return computed(() => items().slice(0, count()));
}
