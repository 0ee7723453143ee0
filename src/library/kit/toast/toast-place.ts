import { DestroyRef, ElementRef, effect, inject } from '@angular/core';
import { standsStill } from '../panel/areas';
import { ToastRoom, ToastService } from './toast.service';

const pressable =
  'button, a[href], input, select, textarea, label, canvas, [role=button], [role=option], [role=tab]';

/** No target is smaller. */
const grid = 20;

const gap = 8;

/** What lies beneath changes in bursts. */
const pause = 100;

/** A drawer is where it belongs only at the end of its way. */
const moves = ['resize', 'transitionend', 'animationend'];

/**
 * Keeps messages off whatever can be pressed at the lower edge of the window and stands still there: docked actions, the
 * round button, the buttons of dialogs and drawers. For a message that stays, what it touches of the page ends above it.
 * One that goes by itself moves nothing: it stands above them.
 */
export class ToastPlace {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly service = inject(ToastService);
  private readonly toasts = this.service.toasts;
  /** Those that end above messages. */
  private readonly boxes = document.getElementsByClassName('kn-ends');
  private marked = 0;
  private readonly style = document.documentElement.style;
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    const changes = new MutationObserver(() => {
      // Before anybody sees a new one.
      if (this.boxes.length !== this.marked) this.markBoxes();
      this.lookSoon();
    });
    const sizes = new ResizeObserver(() => this.settle());
    const release = () => {
      clearTimeout(this.timer);
      this.timer = undefined;
      changes.disconnect();
      sizes.disconnect();
      for (const move of moves) removeEventListener(move, this.lookSoon);
    };
    effect(() => {
      release();
      if (!this.toasts().length) {
        this.takeRoom(undefined);
        return;
      }
      changes.observe(document.body, {
        attributeFilter: ['class', 'hidden'],
        childList: true,
        subtree: true,
      });
      sizes.observe(this.host);
      for (const move of moves) addEventListener(move, this.lookSoon);
    });
    inject(DestroyRef).onDestroy(() => {
      release();
      this.takeRoom(undefined);
    });
  }

  private readonly lookSoon = () => {
    this.timer ??= setTimeout(() => {
      this.timer = undefined;
      this.settle();
    }, pause);
  };

  private settle(): void {
    const { host } = this;
    const messages = host.querySelectorAll<HTMLElement>('.toast');
    const [first, last] = [messages[0], messages[messages.length - 1]];
    if (!first) return;
    host.style.removeProperty('margin-bottom');
    // While a message rises, its own box is elsewhere.
    const box = host.getBoundingClientRect();
    const [left, right] = [box.left + first.offsetLeft, box.left + first.offsetLeft + first.offsetWidth];
    const bottom = box.top + last.offsetTop + last.offsetHeight - host.scrollTop;
    const height = last.offsetTop + last.offsetHeight - first.offsetTop;
    if (this.toasts().some(({ stays }) => stays)) {
      this.takeRoom({ left, right, height: host.offsetHeight - gap });
      return;
    }
    this.takeRoom(undefined);
    let end = bottom;
    let edge = this.findEdge(left, right, end - height, end);
    while (edge !== undefined) {
      end = edge - gap;
      edge = this.findEdge(left, right, end - height, end);
    }
    const hasPlace = end - height > innerHeight / 4;
    if (hasPlace) host.style.marginBottom = `${bottom - end}px`;
    // Where everything stands still, nobody presses what the message hides.
    host.classList.toggle('covers', !hasPlace);
  }

  private takeRoom(room: ToastRoom | undefined): void {
    this.service.room.set(room);
    if (room) this.style.setProperty('--kn-toasts', `${room.height}px`);
    else this.style.removeProperty('--kn-toasts');
    this.markBoxes();
  }

  private markBoxes(): void {
    this.marked = this.boxes.length;
    const isTaken = !!this.service.room();
    for (const box of this.boxes) {
      const isBeside = isTaken && !this.service.endOf(box.getBoundingClientRect());
      box.classList.toggle('kn-beside', isBeside);
    }
  }

  /** The upper end of the highest target that stands still there. */
  private findEdge(left: number, right: number, top: number, bottom: number): number | undefined {
    const found = new Set<Element>();
    for (let y = Math.max(top, 0) + 1; y < bottom + grid; y += grid)
      for (let x = left + 1; x < right + grid; x += grid)
        for (const element of document.elementsFromPoint(Math.min(x, right - 1), Math.min(y, bottom - 1))) {
          if (element.matches('.kn-backdrop')) break;
          const target = this.host.contains(element) ? null : element.closest(pressable);
          if (target) found.add(target);
        }
    const edges = [...found].filter(standsStill).map((target) => target.getBoundingClientRect().top);
    return edges.length ? Math.min(...edges) : undefined;
  }
}
