import {
  AfterViewInit,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  OnInit,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { RuntimeField } from '@library/data/runtime-definition';
import { DrawingQueue, DrawnList } from '../../drawing/drawing-queue';
import { FieldHost } from '../../field-host/field-host';
import { Scope } from '../../scope/scope';
import { BreakAfter } from './break-after';

/** Lays fields of one record out in rows. In a long form those out of sight come a moment later. */
@Component({
  selector: 'kn-field-list',
  imports: [BreakAfter, FieldHost],
  template: `
    @for (field of drawn(); track field) {
      <kn-field [field]="field" [scope]="scope()" />
      @if (field.breakAfter) {
        <kn-break-after />
      }
    }
  `,
  host: { class: 'grid' },
})
export class FieldList implements DrawnList, OnInit, AfterViewInit {
  readonly fields = input.required<readonly RuntimeField[]>();
  readonly scope = input.required<Scope>();

  private readonly drawing = inject(DrawingQueue);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly destroyRef = inject(DestroyRef);
  private readonly count = signal(0);
  protected readonly drawn = computed(() => this.fields().slice(0, this.count()));

  get isComplete(): boolean {
    return this.destroyRef.destroyed || this.count() === Infinity;
  }

  ngOnInit(): void {
    this.grow();
  }

  ngAfterViewInit(): void {
    this.drawing.draw(this);
  }

  drawMore(): void {
    this.grow();
    this.changes.detectChanges();
  }

  /** Up to the next field that holds others: they stand before those that follow it. */
  private grow(): void {
    const fields = this.fields();
    const start = this.count();
    const holder = fields.findIndex((field, index) => index >= start && field.fields.length);
    const wanted = holder < 0 ? fields.length : holder + 1;
    const end = start + this.drawing.reserve(wanted - start);
    this.count.set(end < fields.length ? end : Infinity);
  }
}
