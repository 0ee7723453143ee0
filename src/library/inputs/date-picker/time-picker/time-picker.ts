/*
 * Offers the hours and minutes of a `Date` as options and writes each change back through `pick`.
 * The methods that step or choose compute an hour and a minute, which may lie outside the clock,
 * and `pick` wraps them into one day and clears the seconds.
 */
import { Component, computed, input, model } from '@angular/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { TranslatePipe } from '@ngx-translate/core';
import { set } from 'date-fns';
import { StepOption, StepSelect } from '../step-select/step-select';
import { toMinuteStep } from './minute-step';

const minutesInDay = 24 * 60;

/** Picks an hour and a minute; the day stays, also when the clock passes midnight. */
@Component({
  selector: 'kn-time-picker',
  imports: [StepSelect, TranslatePipe],
  templateUrl: './time-picker.html',
  styleUrl: './time-picker.css',
})
export class TimePicker {
  readonly date = model.required<Date>();
  readonly amPm = input(true);
  /** Seconds. */
  readonly step = input<number | string | null>();

  protected readonly keys = SharedTermsTK;
  private readonly minuteStep = computed(() => toMinuteStep(this.step()));
  protected readonly hour = computed(() => this.date().getHours());
  protected readonly minute = computed(() => this.date().getMinutes());
  protected readonly isPm = computed(() => this.hour() >= 12);
  /** As the chosen clock writes it. */
  protected readonly shownHour = computed(() => (this.amPm() ? this.hour() % 12 || 12 : this.hour()));

  protected readonly hours = computed(() => (this.amPm() ? options(12, 1, 1) : options(24, 1)));
  /**
   * The step divides an hour, so the count is whole: 15 gives 4 options, 0, 15, 30 and 45.
   */
  protected readonly minutes = computed(() => options(60 / this.minuteStep(), this.minuteStep()));

  protected stepHour(direction: number): void {
    this.pick(this.hour() + direction, this.minute());
  }

  /** To the next minute that the step allows; it may lie in another hour. */
  protected stepMinute(direction: number): void {
    // A minute between two steps goes to the nearer end in its direction: with a step of 15, 50
    // goes up to 60, the next full hour, or down to 45.
    const steps = this.minute() / this.minuteStep();
    const next = direction > 0 ? Math.floor(steps) + 1 : Math.ceil(steps) - 1;
    this.pick(this.hour(), next * this.minuteStep());
  }

  protected chooseHour(hour: number): void {
    if (this.amPm()) this.chooseHalf(this.isPm(), hour);
    else this.pick(hour, this.minute());
  }

  protected chooseHalf(isPm: boolean, hour = this.hour()): void {
    // 12 counts as 0 within its half, so 12 AM gives 0 and 12 PM gives 12. Without an hour the
    // present one changes its half: 15 becomes 3.
    this.pick((hour % 12) + (isPm ? 12 : 0), this.minute());
  }

  protected pick(hour: number, minute: number): void {
    // The added day keeps a step back from midnight positive: 0:30 less an hour is -30, which
    // becomes 1410, or 23:30.
    const time = (hour * 60 + minute + minutesInDay) % minutesInDay;
    const [hours, minutes] = [Math.floor(time / 60), time % 60];
    this.date.set(set(this.date(), { hours, minutes, seconds: 0, milliseconds: 0 }));
  }
}

function options(count: number, step: number, first = 0): StepOption[] {
  return Array.from({ length: count }, (_, index) => {
    const value = first + index * step;
    return { value, name: value };
  });
}
