import { Component, DestroyRef, ElementRef, effect, inject, input, signal } from '@angular/core';

const tick = 400;

/**
 * A thin bar that shows how far a task is. Where nobody can tell, it creeps forward, ever slower, and jumps to the
 * end when the task has finished. Its owner names the task (`aria-label`); without a name it is for the eye alone.
 */
@Component({
  selector: 'kn-progress',
  template: `
    @if (value() !== undefined) {
      <div class="bar" [style.width.%]="value()! * 100"></div>
    }
  `,
  styleUrl: './progress.css',
  host: {
    role: 'progressbar',
    '[class.idle]': 'value() === undefined',
    '[attr.aria-hidden]': 'value() === undefined || !isNamed || null',
    '[attr.aria-valuenow]': 'value() === undefined ? null : round(value()! * 100)',
  },
})
export class Progress {
  readonly inProgress = input<boolean>();
  readonly progress = input<number>();
  readonly completed = input<boolean>();

  protected readonly value = signal<number | undefined>(undefined);
  protected readonly round = Math.round;

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private ticks?: ReturnType<typeof setInterval>;
  private ending?: ReturnType<typeof setTimeout>;

  constructor() {
    effect(() => this.follow(this.inProgress()));
    effect(() => this.completed() && this.complete());
    effect(() => this.set(this.progress()));
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  protected get isNamed(): boolean {
    return this.host.matches('[aria-label], [aria-labelledby]');
  }

  start(value = 0.1): void {
    clearTimeout(this.ending);
    this.ending = undefined;
    // A full bar is that of the task before.
    if (this.value() === 1) this.stop();
    if (this.ticks) return;
    this.value.set(value);
    this.run();
  }

  complete(): void {
    if (!this.ticks) return;
    clearTimeout(this.ending);
    this.ending = setTimeout(() => this.value.set(1), 200);
  }

  private follow(inProgress: boolean | undefined): void {
    if (inProgress) this.start();
    else if (inProgress === false) this.complete();
  }

  private set(value: number | undefined): void {
    if (value === undefined) return;
    this.value.set(value);
    // A full bar hides by itself.
    if (value === 1 && !this.ticks) this.run();
  }

  /** Moves at prime ticks only, so that the bar slows down the longer the task takes. */
  private run(): void {
    let count = 0;
    this.ticks = setInterval(() => {
      if (!isPrime(count++)) return;
      const value = this.value();
      if (value === undefined || value >= 1) this.stop();
      else this.value.set(value + (Math.random() * (1 - value)) / 8);
    }, tick);
  }

  private stop(): void {
    clearInterval(this.ticks);
    clearTimeout(this.ending);
    this.ticks = undefined;
    this.ending = undefined;
    this.value.set(undefined);
  }
}

function isPrime(count: number): boolean {
  for (let divisor = 2; divisor * divisor <= count; divisor++) if (count % divisor === 0) return false;
  return count > 1;
}
