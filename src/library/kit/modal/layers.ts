import { DestroyRef, Service, inject } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { KeyboardKey, isComposing } from '@library/foundation/keyboard-key';
import { focusQuietly } from './quiet-focus';
import { WayBack } from './way-back';

/** What lies over the page: a dialog, a pop-up, a drawer. Escape and the way back close the topmost. */
export interface Layer {
  element: HTMLElement;
  /** The user wants it away, but something may hold it open. */
  dismiss: () => void;
  /** Stays above those that open later. */
  isLock?: boolean;
  /** Only asks for patience, which the way back need not have. */
  isWait?: boolean;
  /** Goes on as a part of the page, and keeps the focus. */
  isPart?: boolean;
}

/** Knows what lies on top, and gives the focus back to where it was before a layer took it. */
@Service()
export class Layers {
  private layers: readonly Layer[] = [];
  private readonly wayBack = new WayBack(() => {
    this.dismissTopmost();
    return this.holdsWayBack;
  });
  /** Elsewhere browsers take Escape for the way back, which here is many things before. */
  private readonly hasWayBack = inject(DeviceService).isAndroid();
  /** Where the focus can go back to from a layer, the nearest place first: a menu's entry is gone before its question is. */
  private readonly ways = new WeakMap<Element, readonly Element[]>();
  private readonly closed = new WeakSet<Element>();
  /** From a layer that has just closed, until the focus is back. */
  private returning: readonly Element[] = [];

  constructor() {
    const press = (event: KeyboardEvent) => this.press(event);
    document.addEventListener('keydown', press);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('keydown', press));
  }

  /** Call it before the layer takes the focus, and what it answers once the layer closes. */
  open(layer: Layer): () => void {
    const { element } = layer;
    const focused = document.activeElement;
    const way = focused && focused !== document.body ? this.findWay(focused) : this.returning;
    this.ways.set(element, way);
    this.closed.delete(element);
    this.change([...this.layers, layer]);

    let hasFocus = false;
    const end = new AbortController();
    const { signal } = end;
    element.addEventListener('focusin', () => (hasFocus = true), { signal });
    element.addEventListener('focusout', ({ relatedTarget }) => (hasFocus = !relatedTarget), { signal });
    return () => {
      end.abort();
      this.change(this.layers.filter((other) => other !== layer));
      if (layer.isPart) return;
      this.closed.add(element);
      if (hasFocus) this.returnFocus(element, way);
    };
  }

  /** Tells whether there was any that the way back has to close first. */
  dismissTopmost(): boolean {
    const { holdsWayBack } = this;
    if (holdsWayBack) this.topmost!.dismiss();
    return holdsWayBack;
  }

  private get topmost(): Layer | undefined {
    return this.layers.findLast(({ isLock }) => isLock) ?? this.layers.at(-1);
  }

  private get holdsWayBack(): boolean {
    return !!this.topmost && !this.topmost.isWait;
  }

  private change(layers: readonly Layer[]): void {
    this.layers = layers;
    if (this.hasWayBack) this.wayBack.follow(this.holdsWayBack);
  }

  /** The page's own shortcuts, which listen on the window, rest while something lies over it. */
  private press(event: KeyboardEvent): void {
    if (!this.layers.length) return;
    event.stopPropagation();
    if (event.key === KeyboardKey.Escape && !isComposing(event)) this.dismissTopmost();
  }

  private findWay(focused: Element): readonly Element[] {
    for (let element: Element | null = focused; element; element = element.parentElement) {
      const way = this.ways.get(element);
      if (way) return [focused, ...way];
    }
    return [focused];
  }

  private returnFocus(from: Element, way: readonly Element[]): void {
    this.returning = way;
    // What lies below a layer can't take the focus before the page is drawn without it.
    queueMicrotask(() => {
      if (this.returning === way) this.returning = [];
      const focused = document.activeElement;
      const isTaken = focused && focused !== document.body && !from.contains(focused);
      const place = way.find((element) => this.isInReach(element));
      if (!isTaken && place instanceof HTMLElement) focusQuietly(place);
    });
  }

  private isInReach(element: Element): boolean {
    for (let around: Element | null = element; around; around = around.parentElement)
      if (this.closed.has(around)) return false;
    return element.isConnected && element.checkVisibility() && !element.matches(':disabled');
  }
}
