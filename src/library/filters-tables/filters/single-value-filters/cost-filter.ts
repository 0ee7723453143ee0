/*
 * Filters by one cost, which its chip shows as a dollar amount.
 */
import { Component } from '@angular/core';
import { CostModelFormat } from '@sdk';
import { numberText } from '@library/foundation/number-text';
import { ValueInput } from '@library/inputs/value-input/value-input';
import { ChipRow } from '../chip-row/chip-row';
import { SingleValueFilter } from './single-value-filter';

@Component({
  selector: 'kn-filter-cost',
  imports: [ChipRow, ValueInput],
  templateUrl: './single-value-filter.html',
})
export class CostFilter extends SingleValueFilter<CostModelFormat> {
  protected override textOf(cost: CostModelFormat | null | undefined): string | undefined {
    // The amount is in hundredths, so 1250 is shown as 12.5. The test is on the object, so an
    // amount of 0 still has a chip.
    return cost ? `$ ${numberText(cost.amount / 100)}` : undefined;
  }
}
