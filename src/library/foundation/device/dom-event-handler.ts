import type { DestroyRef, OnDestroy } from '@angular/core';
import { ElementRef, Service, inject } from '@angular/core';
import { generateUUID } from '@sdk';
import type { Subscription } from 'rxjs';
import { debounceTime, fromEvent } from 'rxjs';
import { WindowWrapper } from './window-wrapper';

export type ListenerOptions = boolean | AddEventListenerOptions;

export interface DOMEventRegistration<E extends Event = Event> {
  event: string;
  listener: (event: E) => void;
  /** The window when absent. */
  element?: EventTarget | ElementRef<EventTarget>;
  /** A boolean means `capture`. */
  listenerOptions?: ListenerOptions;
  /** The listener then gets only the last event of each burst, so many milliseconds after it. */
  debounceTime?: number;
  /** Ends the registration with its owner, or with the first of its owners. */
  destroy?: DestroyRef | DestroyRef[];
}

/** Listens to events of the page on behalf of others, until they unregister or are destroyed. */
@Service()
export class DOMEventHandler implements OnDestroy {
  private readonly window = inject(WindowWrapper);
  private readonly listening = new Map<string, Subscription>();

  /** Gives the id with which to unregister, or an empty one when the registration names nothing to listen to. */
  register<E extends Event = Event>(registration: DOMEventRegistration<E>): string {
    const { event, listener, element = this.window, listenerOptions, destroy } = registration;
    const target: unknown = element instanceof ElementRef ? element.nativeElement : element;
    if (!event || !isEventTarget(target)) {
      console.warn("DOMEventHandler.register - incompatible input 'options'", registration);
      return '';
    }

    const options = typeof listenerOptions === 'boolean' ? { capture: listenerOptions } : listenerOptions;
    const events = fromEvent<E>(target, event, options ?? {});
    const wait = registration.debounceTime;
    const id = generateUUID();
    const subscription = (wait ? events.pipe(debounceTime(wait)) : events).subscribe(listener);
    for (const owner of [destroy ?? []].flat()) subscription.add(owner.onDestroy(() => this.stop(id)));
    this.listening.set(id, subscription);
    return id;
  }

  unregister(id: string): void {
    if (!this.stop(id)) {
      console.warn(`DOMEventHandler.unregister: listener ${id} not found, removeEventListener failed`);
    }
  }

  ngOnDestroy(): void {
    for (const id of [...this.listening.keys()]) this.stop(id);
  }

  private stop(id: string): boolean {
    this.listening.get(id)?.unsubscribe();
    return this.listening.delete(id);
  }
}

const isEventTarget = (value: unknown): value is EventTarget =>
  typeof (value as EventTarget | null)?.addEventListener === 'function';
