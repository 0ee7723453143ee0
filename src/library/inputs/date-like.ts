import { Directive, computed, input, viewChild } from '@angular/core';
import { DataType } from '@sdk';
import { DateConverter } from '@library/foundation/dates/date-converter';
import { DateInput } from './date-input/date-input';
import { DateInputType } from './date-input/date-input-kinds';
import { LabelledInput } from './labelled-input';

/** How the console names the inputs. */
const classNames = {
  [DataType.Date]: 'KnDateComponent',
  [DataType.Time]: 'KnTimeComponent',
  [DataType.DateTime]: 'KnDatetimeComponent',
};

/** What the inputs of dates and times have in common: the value is a wall-clock text as it is stored. */
@Directive()
export abstract class DateLike extends LabelledInput<string> {
  abstract readonly type: DateInputType;
  /** How the value is shown, as the form designer wrote it. */
  readonly format = input<string | null>();
  /** Seconds between the times that the picker offers. */
  readonly step = input<number | string | null>();
  /** Whose clocks tell what now is, by default the device's. */
  readonly timeZone = input<string>();

  readonly focused = computed(() => !!this.field()?.focused());
  private readonly field = viewChild(DateInput);

  /** Nothing leaves it to the field to show how a value is typed. */
  protected get hint(): string | undefined {
    return this.placeholder();
  }

  override get value(): string | null | undefined {
    return super.value;
  }
  override set value(value: string | null | undefined) {
    const normalized = value && this.normalize(value);
    if (value && !normalized) {
      const warning = `value.set: Skipped internal set for invalid value '${value}'!`;
      console.warn(`${classNames[this.type]}.${warning}`);
    } else super.value = normalized;
  }

  /** A control may bring a text that is written in another way. What can't be read stays until the user answers. */
  protected override updateSubscription(): void {
    super.updateSubscription();
    const { value } = this.control;
    const normalized = value && this.normalize(value);
    if (normalized) super.value = normalized;
  }

  protected override onValueChanges(
    value: string | null | undefined,
    previousValue: string | undefined,
  ): void {
    const isNew = value && value !== previousValue;
    const normalized = isNew ? this.normalize(value) : value;
    if (normalized === value) super.onValueChanges(value, previousValue);
    else this.control.setValue(normalized);
  }

  protected override valueEmitPredicate(
    value: string | undefined,
    previousValue: string | undefined,
  ): boolean {
    return value !== (previousValue ?? undefined);
  }

  private normalize(value: string): string | undefined {
    return new DateConverter(this.type).normalizeModelValue(value);
  }
}
