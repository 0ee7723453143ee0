import { Injector, PendingTasks, Service, afterNextRender, inject } from '@angular/core';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';

/** Fields that are drawn one after another. */
export interface DrawnList {
  readonly isComplete: boolean;
  /** Draws more, as far as there is room. */
  drawMore(): void;
}

/** In pixels: two fields stand side by side as often as not. */
const fieldHeight = 36;
/** In milliseconds: then the page answers the user before it draws on. */
const slice = 50;

/**
 * Draws what fits the screen first, and the rest of a long form in the order of the page while nobody waits. The
 * application counts as busy until all is there.
 */
@Service({ autoProvided: false })
export class DrawingQueue {
  private readonly window = inject(WindowWrapper);
  private readonly injector = inject(Injector);
  private readonly pendingTasks = inject(PendingTasks);
  /** In the order of the page. */
  private readonly waiting: DrawnList[] = [];
  /** Those of the present round, which stand before all that waits already. */
  private readonly unfinished: DrawnList[] = [];
  private room = 0;
  /** As many fields as this device draws in a slice. */
  private pace = 50;
  private isDrawing = false;
  private endTask?: () => void;
  private afterwards: (() => void)[] = [];

  /** How many of so many fields may be drawn now. */
  reserve(count: number): number {
    if (!this.isDrawing) this.drawScreen();
    const granted = Math.min(count, this.room);
    this.room -= granted;
    return granted;
  }

  /** Draws a list as far as there is room, and comes back to it later. */
  draw(list: DrawnList): void {
    while (!list.isComplete && this.room > 0) list.drawMore();
    if (!list.isComplete) this.unfinished.push(list);
  }

  /** For whoever needs the whole form now. */
  finish(): void {
    this.drawWaiting(Infinity);
  }

  /** For whoever needs a place in the form; all that stands above it is then there, too. */
  drawUntil(isThere: () => unknown): void {
    while (!isThere() && !this.isComplete) this.drawWaiting(this.pace);
  }

  /** Draws on for a moment, which is enough for most forms, and acts once all is there. */
  drawOn(act: () => void): void {
    const end = performance.now() + 4 * slice;
    this.afterwards.push(act);
    this.drawUntil(() => performance.now() > end);
    if (this.isComplete) this.finish();
  }

  private get isComplete(): boolean {
    return !this.waiting.length && !this.unfinished.length;
  }

  private drawScreen(): void {
    this.isDrawing = true;
    this.room = Math.ceil(this.window.innerHeight / fieldHeight);
    afterNextRender(() => this.endRound(), { injector: this.injector });
  }

  private endRound(): void {
    this.isDrawing = false;
    this.queueUnfinished();
    if (this.waiting.length) this.drawLater();
  }

  private queueUnfinished(): void {
    this.waiting.unshift(...this.unfinished.splice(0));
  }

  private drawLater(): void {
    this.endTask ??= this.pendingTasks.add();
    const draw = () => {
      const start = performance.now();
      this.drawWaiting(this.pace);
      // The last round of a form has room to spare.
      const speed = (this.pace - this.room) / (performance.now() - start + 1);
      this.pace = Math.max(20, Math.ceil(speed * slice));
    };
    // Safari does not tell when it is idle.
    if ('requestIdleCallback' in window) requestIdleCallback(draw, { timeout: 4 * slice });
    else setTimeout(draw);
  }

  private drawWaiting(room: number): void {
    this.isDrawing = true;
    this.room = room;
    this.queueUnfinished();
    while (this.waiting.length && this.room > 0) {
      this.draw(this.waiting.shift()!);
      this.queueUnfinished();
    }
    this.isDrawing = false;
    if (this.waiting.length) {
      this.drawLater();
    } else {
      this.endTask?.();
      this.endTask = undefined;
      this.afterwards.splice(0).forEach((act) => act());
    }
  }
}
