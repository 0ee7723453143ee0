/*
 * Filters by one date or time, plain or zoned. SingleValueFilter links the value to its field, and
 * tempoText makes the chip's text.
 */
import { Component, inject } from '@angular/core';
import { ZonedDateTime, fieldTypeToDataType } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { PROPOSES_NOW } from '@library/inputs/date-input/proposes-now';
import { ValueInput } from '@library/inputs/value-input/value-input';
import { ChipRow } from '../chip-row/chip-row';
import { tempoText } from '../tempo-text';
import { SingleValueFilter } from './single-value-filter';

/** Filters by a date, a time or both. */
@Component({
  selector: 'kn-filter-tempo',
  imports: [ChipRow, ValueInput],
  templateUrl: './single-value-filter.html',
  providers: [{ provide: PROPOSES_NOW, useValue: false }],
})
export class TempoFilter extends SingleValueFilter<string | ZonedDateTime> {
  private readonly display = inject(DataDisplayService);

  protected override textOf(value: string | ZonedDateTime | null | undefined): string | undefined {
    // The type comes from the field that edits the value, so chip and field agree on its kind, and
    // the chip follows when the entry changes.
    return tempoText(this.display, value, fieldTypeToDataType(this.inputType()));
  }
}
