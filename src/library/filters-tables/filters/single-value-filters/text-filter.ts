/*
 * Filters by one text, shown on its chip as typed.
 */
import { Component } from '@angular/core';
import { ValueInput } from '@library/inputs/value-input/value-input';
import { ChipRow } from '../chip-row/chip-row';
import { SingleValueFilter } from './single-value-filter';

@Component({
  selector: 'kn-filter-text',
  imports: [ChipRow, ValueInput],
  templateUrl: './single-value-filter.html',
})
export class TextFilter extends SingleValueFilter<string> {
  protected override textOf(text: string | null | undefined): string | undefined {
    // Empty text passes through, but the base class makes no chip of it.
    return text ?? undefined;
  }
}
