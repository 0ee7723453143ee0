/*
 * Turns the shown year and month into the column of the first day and a list of day numbers, and
 * writes a picked day back into `date`. Every date is built by `dayOf` from the present `date`, so
 * the time of the day carries over. The shown month comes from outside and may differ from that of
 * `date`; then `picked` is undefined.
 */
import { Component, computed, input, model } from '@angular/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { TranslatePipe } from '@ngx-translate/core';
import { getDaysInMonth, getISODay, set } from 'date-fns';

const arrows: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };

/** Shows a month as weeks that begin on Monday, and picks a day; the time of the day stays. */
@Component({
  selector: 'kn-day-picker',
  imports: [TranslatePipe],
  templateUrl: './day-picker.html',
  styleUrl: './day-picker.css',
})
export class DayPicker {
  readonly date = model.required<Date>();
  /** From 0 to 11. */
  readonly month = input.required<number>();
  readonly year = input.required<number>();

  protected readonly weekdays = [
    SharedTermsTK.DateMondayShortLabel,
    SharedTermsTK.DateTuesdayShortLabel,
    SharedTermsTK.DateWednesdayShortLabel,
    SharedTermsTK.DateThursdayShortLabel,
    SharedTermsTK.DateFridayShortLabel,
    SharedTermsTK.DateSaturdayShortLabel,
    SharedTermsTK.DateSundayShortLabel,
  ];
  private readonly firstDay = computed(() => this.dayOf(1));
  /**
   * Counts from 1 for Monday to 7 for Sunday, like `weekdays`: a month that begins on a Wednesday
   * gives 3.
   */
  protected readonly firstColumn = computed(() => getISODay(this.firstDay()));
  protected readonly days = computed(() =>
    Array.from({ length: getDaysInMonth(this.firstDay()) }, (_, index) => index + 1),
  );
  /** The day of the shown month that is picked. */
  protected readonly picked = computed(() => {
    const date = this.date();
    const isShown = date.getFullYear() === this.year() && date.getMonth() === this.month();
    return isShown ? date.getDate() : undefined;
  });

  protected pick(day: number): void {
    this.date.set(this.dayOf(day));
  }

  protected moveFocus(event: KeyboardEvent): void {
    const step = arrows[event.key];
    // Other keys have no step and keep their default action.
    if (!step) return;
    event.preventDefault();
    const days = [...(event.currentTarget as Element).querySelectorAll('button')];
    // Left from the first day gives index -1, where there is no button, so the focus stays.
    days[days.indexOf(event.target as HTMLButtonElement) + step]?.focus();
  }

  private dayOf(day: number): Date {
    return set(this.date(), { year: this.year(), month: this.month(), date: day });
  }
}
