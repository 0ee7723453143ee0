import { Component, computed, input } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { Underline } from '@library/controls/underline/underline';
import { CostModelFormat, isDictionary } from '@sdk';
import { currencySign } from '@library/display/texts/number-texts';
import { NumberLike } from '../number/number-like';
import { unknownCategory } from '../text-like';

/** An amount of money, typed in units of the currency and stored in hundredths of them. */
@Component({
  selector: 'kn-cost',
  imports: [ErrorLine, Underline],
  templateUrl: './cost.html',
  providers: [provideValueAccessor(() => Cost)],
})
export class Cost extends NumberLike<CostModelFormat> {
  readonly currency = input('AUD', { transform: (currency?: string | null) => currency || 'AUD' });
  /** Stands before the amount, by default the currency's sign. */
  readonly suffix = input<string>();

  protected readonly sign = computed(() => this.suffix() ?? currencySign(this.currency()));
  protected readonly autocomplete = unknownCategory();

  override get value(): CostModelFormat | null | undefined {
    return super.value;
  }
  override set value(value: CostModelFormat | null | undefined) {
    super.value = isDictionary(value) ? value : undefined;
  }

  protected override toNumber(cost: CostModelFormat | null | undefined): number | undefined {
    return cost?.amount ? Math.round(cost.amount) / 100 : undefined;
  }

  /** None below zero, and no part of a cent. */
  protected override accepts(amount: number): boolean {
    return /^\d+(\.\d{1,2})?$/.test(String(amount));
  }

  protected override toValue(amount: number | undefined): CostModelFormat | null {
    if (!amount) return null;
    return { amount: Math.round(amount * 100), currency: this.currency() };
  }
}
