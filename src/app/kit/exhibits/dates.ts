/*
 * Lines up date, time, datetime and time zone inputs in different states, formats and style
 * classes. Most values stand in the template; the class holds only the zoned moment and the
 * failing control, which several inputs share.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { KnDate } from '@library/inputs/date/date';
import { KnDatetime } from '@library/inputs/datetime/datetime';
import { DatetimeTz } from '@library/inputs/datetime-tz/datetime-tz';
import { KnTime } from '@library/inputs/time/time';

/**
 * Steps are in seconds, so 900 is 15 minutes. The first format turns 2024-02-29 into Thursday 29
 * February 2024. The long example, 02:30 on 31 March 2024, is a time that clocks in Central Europe
 * skipped that night.
 */
@Component({
  selector: 'kv-dates-exhibit',
  imports: [DatetimeTz, KnDate, KnDatetime, KnTime],
  template: `
    <div class="columns">
      <kn-date label="Date" />
      <kn-time label="Time, in steps of 15 minutes" step="900" />
      <kn-datetime label="Date and time" />
      <kn-date label="In words" value="2024-02-29" format="EEEE d MMMM yyyy" />
      <kn-time label="24 hours" value="21:05:30" format="HH:mm" />
      <kn-datetime label="Long" value="2024-03-31T02:30:00" format="EEE d MMM, yyyy, h:mm a" />
      <kn-datetime-tz label="In a time zone" />
      <kn-datetime-tz label="In Sydney" [value]="sydney" />
      <kn-datetime-tz class="stacked" label="Stacked, disabled" [value]="sydney" disabled="true" />
      <kn-date label="Wrong" [control]="wrong" />
      <kn-datetime label="Disabled" value="2024-02-29T10:30:00" disabled="true" />
      <kn-date class="warning" label="Warning" value="2024-02-29" />
      <kn-date class="external-error" label="External error" value="2024-02-29" />
      <kn-date class="floating" label="Floating" />
      <kn-date class="floating" label="Floating, filled" value="2024-02-29" />
      <kn-date class="table-cell" label="Table cell" value="2024-02-29" />
      <kn-date class="table-cell" label="Table cell" [control]="wrong" />
    </div>
    <kn-date class="inline" label="Inline" value="2024-02-29" />
    <kn-date class="survey" label="Survey" value="2024-02-29" />
    <kn-datetime-tz class="inline" label="Inline" [value]="sydney" />
    <kn-date class="centered" label="Centred" value="2024-02-29" />
  `,
  styleUrl: './exhibit.css',
})
export class DatesExhibit {
  /**
   * The moment is in UTC and the zone stands beside it. Sydney was eleven hours ahead then, so
   * 14:30 on 30 March is 01:30 on 31 March there.
   */
  protected readonly sydney = { tz: 'Australia/Sydney', value: '2024-03-30T14:30:00.000+00:00' };
  /**
   * The function returns the same error whatever is entered, so picking a date does not clear it.
   */
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    // Form fields commonly hold an error back until the control is touched, so it is marked before
    // the first render.
    this.wrong.markAsTouched();
  }
}
