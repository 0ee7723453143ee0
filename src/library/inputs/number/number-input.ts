import { Component, input } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { Underline } from '@library/controls/underline/underline';
import { unknownCategory } from '../text-like';
import { NumberLike } from './number-like';

/** A number. */
@Component({
  selector: 'kn-number',
  imports: [ErrorLine, Underline],
  templateUrl: './number-input.html',
  providers: [provideValueAccessor(() => NumberInput)],
  // The class "value" is there for other numbers only.
  host: { '[class.zero]': 'value === 0' },
})
export class NumberInput extends NumberLike<number> {
  /** The most decimals of a value that is reported. */
  readonly precision = input<number | string | null>();
  readonly step = input<number | string | null>();
  readonly autocomplete = input<string | null | undefined>(unknownCategory());

  /** A typed number with too many decimals, and what it took the place of. */
  private refused?: { number: number; former: number | null | undefined };

  protected override toNumber(value: number | null | undefined): number | undefined {
    return value ?? undefined;
  }

  protected override toValue(number: number | undefined): number | undefined {
    return number;
  }

  protected override enter(number: number | undefined): void {
    const former = this.refused ? this.refused.former : this.control.value;
    this.refused = this.isTooPrecise(number) ? { number, former } : undefined;
    super.enter(number);
  }

  protected override onFocusChange(isFocused: boolean): void {
    // The record never got the number: it must not stay here, where it looks like an answer.
    if (this.refused && this.control.value === this.refused.number)
      this.control.setValue(this.refused.former);
    this.refused = undefined;
    super.onFocusChange(isFocused);
  }

  protected override valueEmitPredicate(
    value: number | undefined,
    previousValue: number | undefined,
  ): boolean {
    return !this.isTooPrecise(value) && super.valueEmitPredicate(value, previousValue);
  }

  private isTooPrecise(number: number | undefined): number is number {
    return number !== undefined && countDecimals(number) > Number(this.precision() ?? Infinity);
  }
}

function countDecimals(number: number): number {
  return /\.(\d+)/.exec(String(number))?.[1].length ?? 0;
}
