import {
  Component,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  computed,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isNotNull } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { LabelledInput } from '../labelled-input';
import { unknownCategory } from '../text-like';

/** A number of a range. */
@Component({
  selector: 'kn-slider',
  imports: [ErrorLine, TranslatePipe],
  templateUrl: './slider.html',
  styleUrl: './slider.css',
  providers: [provideValueAccessor(() => Slider)],
  host: { '[class.empty]': 'isEmpty()' },
})
export class Slider extends LabelledInput<number> {
  readonly min = input(0);
  readonly max = input(100);
  /** Without one any number between can be chosen. */
  readonly step = input<number>();

  readonly focused = signal(false);
  protected readonly keys = CommonTK;
  protected readonly autocomplete = unknownCategory();
  protected readonly isEmpty = computed(() => !isNotNull(this.value));
  private readonly element = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    super();
    afterNextRender(() => this.listen(this.element().nativeElement));
    afterRenderEffect(() => {
      const range = { min: this.min(), max: this.max(), step: this.step() || 'any' };
      // The field moves a number into the range that it has by then.
      Object.assign(this.element().nativeElement, range, { value: this.value ?? '' });
    });
  }

  /** Listeners of a template would have the whole form drawn anew. */
  private listen(field: HTMLInputElement): void {
    const choose = () => {
      this.control.markAsDirty();
      this.control.setValue(field.valueAsNumber);
    };
    field.addEventListener('input', choose);
    // A press on the thumb moves nothing, yet it may choose the number where the thumb stands. By finger it is no click.
    field.addEventListener('pointerup', () => !this.disabled && this.isEmpty() && choose());
    field.addEventListener('focus', () => this.focused.set(true));
    field.addEventListener('blur', () => {
      this.focused.set(false);
      this.control.markAsTouched();
    });
  }
}
