/*
 * Joins two step selects, one for the month and one for the year, over the models `month` and
 * `year`. A choice from a list writes one model; a step of the month goes through `addMonth`,
 * which may carry over into the year. The names of the months are translated once, when the
 * component is created.
 */
import { Component, inject, model } from '@angular/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { TranslateService } from '@ngx-translate/core';
import { StepOption, StepSelect } from '../step-select/step-select';

/**
 * The index is the number of the month from 0 to 11 and becomes the value of its option, so the
 * order matters.
 */
const months = [
  SharedTermsTK.DateJanuaryLabel,
  SharedTermsTK.DateFebruaryLabel,
  SharedTermsTK.DateMarchLabel,
  SharedTermsTK.DateAprilLabel,
  SharedTermsTK.DateMayLabel,
  SharedTermsTK.DateJuneLabel,
  SharedTermsTK.DateJulyLabel,
  SharedTermsTK.DateAugustLabel,
  SharedTermsTK.DateSeptemberLabel,
  SharedTermsTK.DateOctoberLabel,
  SharedTermsTK.DateNovemberLabel,
  SharedTermsTK.DateDecemberLabel,
];

/** How far the list of years reaches to either side of the present one. */
const offsetYears = 200;

/** Chooses the month that a calendar shows. */
@Component({
  selector: 'kn-month-picker',
  imports: [StepSelect],
  template: `
    <kn-step-select
      [label]="labelOf('month')"
      [text]="months[month()].name"
      [options]="months"
      [value]="month()"
      (chosen)="month.set($event)"
      (stepped)="addMonth($event)"
    />
    <kn-step-select
      [label]="labelOf('year')"
      [text]="year()"
      [options]="years"
      [value]="year()"
      (chosen)="year.set($event)"
      (stepped)="year.set(year() + $event)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
    }

    kn-step-select {
      flex: 3 1 10rem;
    }

    kn-step-select + kn-step-select {
      flex: 2 1 7rem;
    }
  `,
})
export class MonthPicker {
  /** From 0 to 11. */
  readonly month = model.required<number>();
  readonly year = model.required<number>();

  private readonly translate = inject(TranslateService);
  /**
   * `Intl` names the two fields in the current language, or in English when none is set.
   */
  private readonly names = new Intl.DisplayNames(this.translate.getCurrentLang() ?? 'en', {
    type: 'dateTimeField',
  });
  protected readonly months: StepOption[] = months.map((key, value) => ({
    value,
    name: this.translate.instant(key) as string,
  }));
  protected readonly years = listYears();

  protected addMonth(step: number): void {
    const month = this.month() + step;
    if (month < 0 || month > 11) this.year.set(this.year() + step);
    // From December a step of 1 gives 12, which becomes 0 in the next year. From January -1
    // becomes 11; without the added 12 the remainder would stay negative.
    this.month.set((month + 12) % 12);
  }

  protected labelOf(part: 'month' | 'year'): string {
    return this.names.of(part) ?? part;
  }
}

function listYears(): StepOption[] {
  const first = new Date().getFullYear() - offsetYears;
  // Both ends count: 401 years, in 2024 from 1824 to 2224.
  return Array.from({ length: 2 * offsetYears + 1 }, (_, index) => ({
    value: first + index,
    name: first + index,
  }));
}
