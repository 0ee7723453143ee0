import { Component, computed, input } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { Underline } from '@library/controls/underline/underline';
import { CostModelFormat, isDictionary, isNumber } from '@sdk';
import { currencyNames, currencySign } from '@library/display/texts/number-texts';
import { NumberLike } from '../number/number-like';

/** An amount of money, typed in units of the currency and stored in hundredths of them. */
@Component({
  selector: 'kn-cost',
  imports: [ErrorLine, Underline],
  templateUrl: '../number/number-like.html',
  providers: [provideValueAccessor(() => Cost)],
})
export class Cost extends NumberLike<CostModelFormat> {
  /** Of new amounts; one that is there keeps its own. */
  readonly currency = input('AUD', { transform: (currency?: string | null) => currency || 'AUD' });
  /** Stands before the amount, by default the currency's sign. */
  readonly suffix = input<string>();

  /** None below zero, and no part of a cent. */
  protected override readonly limits = computed(() => {
    return { decimals: 2, isPositive: true, units: currencyNames(this.ownCurrency()) };
  });
  protected override readonly sign = computed(() => this.suffix() ?? currencySign(this.ownCurrency()));
  private readonly ownCurrency = computed(() => this.value?.currency ?? this.currency());

  protected override toNumber(cost: CostModelFormat | null | undefined): unknown {
    if (!isDictionary(cost)) return cost;
    return isNumber(cost.amount) ? Math.round(cost.amount) / 100 : cost.amount;
  }

  protected override toValue(amount: number | undefined): CostModelFormat | null {
    return amount === undefined ? null : { amount: Math.round(amount * 100), currency: this.ownCurrency() };
  }
}
