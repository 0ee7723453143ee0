import { DestroyRef, ElementRef, Signal, inject, linkedSignal, signal } from '@angular/core';
import { WindowResizeEventHandler } from '@library/foundation/device/window-resize-event-handler';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ModalService } from '@library/kit/modal/modal.service';

/** In milliseconds: the press that takes the focus away still hits what it was meant for. */
const press = 250;

/**
 * The width of the page. It stays the same while somebody is busy in the component, or in a dialog: another layout
 * would take away what is being typed.
 */
export function widthAtRest(): Signal<number> {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const { document } = inject(WindowWrapper);
  const modals = inject(ModalService);
  const measure = () => document.documentElement.clientWidth;
  const width = signal(measure());
  inject(WindowResizeEventHandler, { optional: true })?.register({
    listener: () => width.set(measure()),
    destroy: inject(DestroyRef),
  });
  const hasFocus = signal(false);
  element.addEventListener('focusin', () => hasFocus.set(true));
  const leave = () => hasFocus.set(element.contains(document.activeElement));
  element.addEventListener('focusout', () => setTimeout(leave, press));
  return linkedSignal<[number, boolean], number>({
    source: () => [width(), hasFocus() || modals.stack().length > 0],
    computation: ([now, isBusy], former) => (isBusy && former ? former.value : now),
  }).asReadonly();
}
