/*
 * Gives the shared date field the type `DataType.DateTime`, in the same template as `KnDate`;
 * `DatetimeTz` embeds it to enter the clock time of a zone.
 */
import { Component } from '@angular/core';
import { DataType } from '@sdk';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DateInput } from '../date-input/date-input';
import { DateLike } from '../date-like';

/** A day and a time, of no zone. */
@Component({
  selector: 'kn-datetime',
  imports: [DateInput],
  templateUrl: '../date-like.html',
  providers: [provideValueAccessor(() => KnDatetime)],
})
export class KnDatetime extends DateLike {
  override readonly type = DataType.DateTime;
}
