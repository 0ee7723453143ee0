import { DestroyRef, Signal, computed, inject, signal } from '@angular/core';
import { WindowResizeEventHandler } from '@library/foundation/device/window-resize-event-handler';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { TableLayout, chooseLayout } from './display-mode';
import { watchClasses } from './watch-classes';

/** How the table that asks is laid out, by its classes and the width of the window. */
export function watchLayout(): Signal<TableLayout> {
  const classes = watchClasses();
  const width = signal(inject(WindowWrapper).innerWidth);
  inject(WindowResizeEventHandler, { optional: true })?.register({
    listener: ({ innerWidth }) => width.set(innerWidth),
    destroy: inject(DestroyRef),
  });
  return computed(() => chooseLayout(classes(), width()));
}
