/*
 * An input for a time without a date: it tells DateLike its data type and draws the template that
 * the date inputs share.
 */
import { Component } from '@angular/core';
import { DataType } from '@sdk';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DateInput } from '../date-input/date-input';
import { DateLike } from '../date-like';

/** A time of any day. */
@Component({
  selector: 'kn-time',
  imports: [DateInput],
  templateUrl: '../date-like.html',
  providers: [provideValueAccessor(() => KnTime)],
})
export class KnTime extends DateLike {
  override readonly type = DataType.Time;

  /**
   * An empty hint of DateLike becomes undefined here.
   */
  protected override get hint(): string | undefined {
    return super.hint || undefined;
  }
}
