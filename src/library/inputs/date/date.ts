/*
 * Gives the shared date field the type `DataType.Date` and provides it as a value accessor; the
 * template and the other behaviour come from what `KnDatetime` uses too.
 */
import { Component } from '@angular/core';
import { DataType } from '@sdk';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DateInput } from '../date-input/date-input';
import { DateLike } from '../date-like';

/** A day of the calendar. */
@Component({
  selector: 'kn-date',
  imports: [DateInput],
  templateUrl: '../date-like.html',
  providers: [provideValueAccessor(() => KnDate)],
})
export class KnDate extends DateLike {
  override readonly type = DataType.Date;
}
