import { Component, ElementRef, Signal, computed, inject, linkedSignal } from '@angular/core';
import { DataType, DATE_DATA_FORMAT, formatWallClock, parseWallClock } from '@sdk';
import { ErrorMessage } from '@library/controls/error/error-message';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { currentMinute } from '@library/foundation/dates/zones';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { isComposing } from '@library/foundation/keyboard-key';
import { Modal } from '@library/kit/modal/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DayPicker } from '../day-picker/day-picker';
import { MonthPicker } from '../month-picker/month-picker';
import { toMinuteStep } from '../time-picker/minute-step';
import { TimePicker } from '../time-picker/time-picker';

export interface DatePickerData {
  type: DataType;
  /** What the field holds, as it is stored; an open picker follows it. */
  value: Signal<string | undefined>;
  /** It has a text that can't be stored, or was emptied: only a choice takes the place of that. */
  holdsNoValue: Signal<boolean>;
  errorMessage: Signal<string | undefined>;
  /** Seconds. */
  step?: number | string | null;
  amPm: boolean;
  /** Whose clocks tell what now is, by default the device's. */
  timeZone?: string;
}

/** Picks a date, a time or both; reports each change at once, and what it shows when it is done. */
@Component({
  selector: 'kn-date-picker-modal',
  imports: [DayPicker, ErrorMessage, MonthPicker, TimePicker, TranslatePipe],
  templateUrl: './date-picker-modal.html',
  styleUrl: './date-picker-modal.css',
  host: {
    role: 'group',
    '(document:keydown.arrowdown)': 'takeFocus($event)',
  },
})
export class DatePickerModal extends Modal<DatePickerData, string, string | undefined> {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  protected readonly sharedTK = SharedTermsTK;
  protected readonly commonTK = CommonTK;
  protected readonly hasDate = this.data.type !== DataType.Time;
  protected readonly hasTime = this.data.type !== DataType.Date;
  private readonly modelFormat = DateFunctions.modelFormatByType(this.data.type)!;

  /** Held as wall-clock time. A field that was emptied leaves it as it was. */
  protected readonly date = linkedSignal<string | undefined, Date>({
    source: this.data.value,
    computation: (value, previous) =>
      value ? parseWallClock(value, this.modelFormat) : (previous?.value ?? this.currentMinute()),
  });
  private readonly day = computed(() => formatWallClock(this.date(), DATE_DATA_FORMAT));
  /** The calendar turns to each new day, but not back to the old one when the time changes. */
  protected readonly month = linkedSignal(() => Number(this.day().slice(5, 7)) - 1);
  protected readonly year = linkedSignal(() => Number(this.day().slice(0, 4)));

  protected pick(date: Date): void {
    this.date.set(date);
    this.runtime.update(this.toModel(date));
  }

  protected pickNow(): void {
    const now = this.currentMinute();
    this.pick(now);
    this.month.set(now.getMonth());
    this.year.set(now.getFullYear());
  }

  protected clear(): void {
    this.runtime.update(undefined);
    this.runtime.close();
  }

  protected finish(): void {
    this.runtime.close(this.data.holdsNoValue() ? undefined : this.toModel(this.date()));
  }

  /** The focus stays in the field, where one can type, until an arrow leads here. */
  protected takeFocus(event: Event): void {
    if (this.host.contains(document.activeElement) || isComposing(event)) return;
    event.preventDefault();
    const day = this.host.querySelector<HTMLElement>('kn-day-picker [tabindex="0"]');
    (day ?? this.host.querySelector('button'))?.focus();
  }

  private currentMinute(): Date {
    return currentMinute(this.hasTime ? toMinuteStep(this.data.step) : 1, this.data.timeZone);
  }

  private toModel(date: Date): string {
    return formatWallClock(date, this.modelFormat);
  }
}
