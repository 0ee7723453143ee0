import { ChangeDetectorRef, DestroyRef, Signal, computed, inject, signal } from '@angular/core';
import { DrawingQueue, DrawnList } from './drawing-queue';

/** The part of a list that a component has drawn so far: in a long form what is out of sight comes a moment later. */
export class DrawnPart<T> implements DrawnList {
  private readonly drawing = inject(DrawingQueue);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly destroyRef = inject(DestroyRef);
  private readonly count = signal(0);
  readonly items: Signal<readonly T[]> = computed(() => this.all().slice(0, this.count()));

  constructor(
    private readonly all: Signal<readonly T[]>,
    private readonly holdsOthers: (item: T) => boolean,
  ) {}

  get isComplete(): boolean {
    return this.destroyRef.destroyed || this.count() === Infinity;
  }

  drawMore(): void {
    this.grow();
    this.changes.detectChanges();
  }

  /** Up to the next that holds others: they stand before those that follow it. */
  grow(): void {
    const all = this.all();
    const start = this.count();
    const holder = all.findIndex((item, index) => index >= start && this.holdsOthers(item));
    const wanted = holder < 0 ? all.length : holder + 1;
    const end = start + this.drawing.reserve(wanted - start);
    this.count.set(end < all.length ? end : Infinity);
  }

  /** Once the component has drawn what it began with. */
  goOn(): void {
    this.drawing.draw(this);
  }
}
