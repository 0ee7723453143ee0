/*
 * Turns the window's resize events into reports of its size, its size class and, if wanted, the
 * size of one element. A registration is passed on to the DOM event handler, which does the
 * debouncing and keeps the subscription; the id it gives is handed through and serves to
 * unregister here. Sizes are measured when a report is due, not when the event came.
 */
import { DestroyRef, ElementRef, Service, inject } from '@angular/core';
import type { ListenerOptions } from './dom-event-handler';
import { DOMEventHandler } from './dom-event-handler';
import { WindowWrapper } from './window-wrapper';

export enum ScreenSize {
  ScreenWidthSm = 'screen-width-sm',
  ScreenWidthMd = 'screen-width-md',
  ScreenWidthLg = 'screen-width-lg',
  ScreenWidthXl = 'screen-width-xl',
  ScreenWidthXXl = 'screen-width-xxl',
}

export interface WindowResizeInfo {
  innerHeight: number;
  innerWidth: number;
  screenSize: ScreenSize;
  /** Of the registration's reference element. */
  elementHeight?: number;
  /**
   * Like the height, undefined when there is no reference.
   */
  elementWidth?: number;
}

export interface WindowResizeRegistration {
  listener: (info: WindowResizeInfo) => void;
  /** The element whose size is reported beside the window's. */
  reference?: Element | ElementRef<Element>;
  listenerOptions?: ListenerOptions;
  /**
   * Ends the registration early; it ends with this service in any case.
   */
  destroy?: DestroyRef;
  /** 250 ms when absent. */
  debounceTime?: number;
  /** Also calls the listener at once. */
  fireOnRegister?: boolean;
}

/** Tells when the window has been resized. Provided by the application; components ask for it optionally. */
@Service({ autoProvided: false })
export class WindowResizeEventHandler {
  private readonly window = inject(WindowWrapper);
  private readonly events = inject(DOMEventHandler);
  private readonly destroyRef = inject(DestroyRef);

  register(registration: WindowResizeRegistration): string {
    // The default replaces only an absent wait: 0 is passed on and means a call for every event.
    const {
      listener,
      reference,
      listenerOptions,
      destroy,
      debounceTime = 250,
      fireOnRegister,
    } = registration;
    // Unwrapped once, so later reports measure the element that was there on registering.
    const element = reference instanceof ElementRef ? reference.nativeElement : reference;
    const notify = () => listener(this.measure(element));
    const id = this.events.register({
      event: 'resize',
      listener: notify,
      listenerOptions,
      debounceTime,
      destroy: destroy ? [this.destroyRef, destroy] : this.destroyRef,
    });
    // Runs before the id is returned, so the listener cannot yet use it to unregister.
    if (fireOnRegister) notify();
    return id;
  }

  unregister(id: string): void {
    this.events.unregister(id);
  }

  private measure(element?: Element): WindowResizeInfo {
    const { innerHeight, innerWidth } = this.window;
    return {
      innerHeight,
      innerWidth,
      screenSize: toScreenSize(innerWidth),
      elementHeight: element?.clientHeight,
      elementWidth: element?.clientWidth,
    };
  }
}

/**
 * Goes from the widest bound down, so the first match is the right one: 1199 fails 1584 and 1200
 * and gives Lg, while 1200 itself gives Xl.
 */
export function toScreenSize(innerWidth: number): ScreenSize {
  if (innerWidth >= 1584) return ScreenSize.ScreenWidthXXl;
  if (innerWidth >= 1200) return ScreenSize.ScreenWidthXl;
  if (innerWidth >= 992) return ScreenSize.ScreenWidthLg;
  if (innerWidth >= 768) return ScreenSize.ScreenWidthMd;
  return ScreenSize.ScreenWidthSm;
}
