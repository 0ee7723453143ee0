import {
  DestroyRef,
  Service,
  Signal,
  WritableSignal,
  computed,
  inject,
  signal,
  untracked,
} from '@angular/core';

/** Whether a sign-in screen waits for the answer to what it has sent itself: nothing can be pressed there until then. */
@Service()
export class Sending {
  private readonly screens = signal<readonly Signal<boolean>[]>([]);
  readonly isOn = computed(() => this.screens().some((isSending) => isSending()));

  follow(isSending: Signal<boolean>, destroyRef: DestroyRef): void {
    // A screen may be created while another is drawn.
    untracked(() => this.screens.update((screens) => [...screens, isSending]));
    const forget = () => this.screens.update((screens) => screens.filter((other) => other !== isSending));
    destroyRef.onDestroy(() => untracked(forget));
  }
}

/** For a screen to raise while it sends. */
export function injectSending(isSending = signal(false)): WritableSignal<boolean> {
  inject(Sending).follow(isSending, inject(DestroyRef));
  return isSending;
}
