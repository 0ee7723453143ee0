/*
 * Filters by one number, with the field and chip of SingleValueFilter.
 */
import { Component } from '@angular/core';
import { isNotNull } from '@sdk';
import { numberText } from '@library/foundation/number-text';
import { ValueInput } from '@library/inputs/value-input/value-input';
import { ChipRow } from '../chip-row/chip-row';
import { SingleValueFilter } from './single-value-filter';

@Component({
  selector: 'kn-filter-number',
  imports: [ChipRow, ValueInput],
  templateUrl: './single-value-filter.html',
})
export class NumberFilter extends SingleValueFilter<number> {
  /**
   * Checks for null rather than falsiness, so that 0 is a value to filter by and keeps its chip.
   */
  protected override textOf(number: number | null | undefined): string | undefined {
    return isNotNull(number) ? numberText(number) : undefined;
  }
}
