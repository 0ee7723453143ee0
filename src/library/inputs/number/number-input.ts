import { Component, Signal, computed, input } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { Underline } from '@library/controls/underline/underline';
import { NumberLike, countDecimals } from './number-like';

/** A number. */
@Component({
  selector: 'kn-number',
  imports: [ErrorLine, Underline],
  templateUrl: './number-like.html',
  providers: [provideValueAccessor(() => NumberInput)],
})
export class NumberInput extends NumberLike<number> {
  /** The most decimals. */
  readonly precision = input<number | string | null>();
  /** What an arrow key adds, by default one. */
  readonly step = input<number | string | null>();

  protected override readonly limits = computed(() => ({ decimals: Number(this.precision() ?? Infinity) }));

  protected override readonly stepSize: Signal<number> = computed(() => Number(this.step()) || 1);

  protected override toNumber(value: number | null | undefined): number | null | undefined {
    return value;
  }

  protected override toValue(number: number | undefined): number | undefined {
    return number;
  }

  /** A number that code writes may have more decimals than the form wants to hear of. */
  protected override valueEmitPredicate(value: number | undefined, former: number | undefined): boolean {
    const isTooPrecise = countDecimals(String(value)) > this.limits().decimals;
    return !isTooPrecise && super.valueEmitPredicate(value, former);
  }
}
