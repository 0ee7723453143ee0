/*
 * Gives the range filter its numbers: RangeFilter does the work, and this class only says how a
 * bound is written on a chip.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isNotNull } from '@sdk';
import { numberText } from '@library/foundation/number-text';
import { ValueInput } from '@library/inputs/value-input/value-input';
import { ChipRow } from '../chip-row/chip-row';
import { RangeFilter } from './range-filter';

@Component({
  selector: 'kn-filter-number-range',
  imports: [ChipRow, TranslatePipe, ValueInput],
  templateUrl: './range-filter.html',
  styleUrl: './range-filter.css',
})
export class NumberRangeFilter extends RangeFilter<number> {
  /**
   * Tests for null and not for falsiness, so a bound of 0 still counts as set.
   */
  protected override textOf(bound: number | null | undefined): string | undefined {
    return isNotNull(bound) ? numberText(bound) : undefined;
  }
}
