import { DestroyRef, Signal, afterRenderEffect, inject, signal } from '@angular/core';
import { WindowResizeEventHandler } from '@library/foundation/device/window-resize-event-handler';
import { Panel } from '@library/kit/panel/panel';

/** Whether the panel around a list can be scrolled, and so ask for the next page; true without such a panel. */
export function watchScrollBar(...reasons: Signal<unknown>[]): Signal<boolean> {
  const panel = inject(Panel, { optional: true });
  const canScroll = signal(true);
  const look = () => canScroll.set(panel?.bottomThreshold() === undefined || panel.hasScrollBar);
  afterRenderEffect(() => {
    for (const reason of reasons) reason();
    look();
  });
  inject(WindowResizeEventHandler, { optional: true })?.register({
    listener: look,
    destroy: inject(DestroyRef),
  });
  return canScroll.asReadonly();
}
