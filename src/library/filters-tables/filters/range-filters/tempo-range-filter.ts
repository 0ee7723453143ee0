/*
 * Applies the shared range filter to dates and times, plain or zoned. RangeFilter keeps the range
 * and its chips, while tempoText writes each bound through the display service.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ZonedDateTime } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { PROPOSES_NOW } from '@library/inputs/date-input/proposes-now';
import { ValueInput } from '@library/inputs/value-input/value-input';
import { ChipRow } from '../chip-row/chip-row';
import { tempoText } from '../tempo-text';
import { RangeFilter } from './range-filter';

/** Filters by a range of dates, times or both. */
@Component({
  selector: 'kn-filter-tempo-range',
  imports: [ChipRow, TranslatePipe, ValueInput],
  templateUrl: './range-filter.html',
  styleUrl: './range-filter.css',
  providers: [{ provide: PROPOSES_NOW, useValue: false }],
})
export class TempoRangeFilter extends RangeFilter<string | ZonedDateTime> {
  private readonly display = inject(DataDisplayService);

  /**
   * No data type is passed on, so the display service gets the bound alone. A blank time gives
   * undefined, and RangeFilter then takes that end as open.
   */
  protected override textOf(bound: string | ZonedDateTime | null | undefined): string | undefined {
    return tempoText(this.display, bound);
  }
}
