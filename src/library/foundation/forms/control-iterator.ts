import type { AbstractControl } from '@angular/forms';

/** Every control of a tree, children before their parent. */
export function* controlIterator<C extends AbstractControl>(control: C): Generator<C> {
  const children = (control as { controls?: C[] | Record<string, C> }).controls ?? [];
  for (const child of Object.values(children)) yield* controlIterator(child);
  yield control;
}
