import { Component, computed, effect, input, untracked, viewChild } from '@angular/core';
import {
  DATE_TIME_DATA_FORMAT,
  ZonedDateTime,
  formatWallClock,
  getLocalTimeZone,
  isZonedDateTime,
  parseWallClock,
} from '@sdk';
import { isValid, parseISO } from 'date-fns';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControl } from '@library/controls/kn-control';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { instantToWallClock, wallClockToInstant } from '@library/foundation/dates/zones';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { KnDatetime } from '../datetime/datetime';
import { LabelledInput } from '../labelled-input';
import { Timezone } from '../timezone/timezone';

const silently = { emitEvent: false };

interface Parts {
  /** As the clocks of the zone show it. */
  dateTime?: string;
  timeZone?: string;
}

/** An instant, entered as a time in a zone. */
@Component({
  selector: 'kn-datetime-tz',
  imports: [ErrorLine, KnDatetime, Timezone],
  templateUrl: './datetime-tz.html',
  styleUrl: './datetime-tz.css',
  providers: [provideValueAccessor(() => DatetimeTz)],
})
export class DatetimeTz extends LabelledInput<ZonedDateTime> {
  /** How the date and time are shown, as the form designer wrote it. */
  readonly format = input<string | null>();
  /** Seconds between the times that the picker offers. */
  readonly step = input<number | string | null>();

  protected readonly dateTime = new KnControl<string>();
  protected readonly timeZone = new KnControl<string>();
  protected readonly chosenZone = computed(() => {
    this.timeZone.revision();
    return this.timeZone.value ?? undefined;
  });
  private readonly say = injectText();
  private readonly dateTimeInput = viewChild(KnDatetime);
  readonly focused = computed(() => !!this.dateTimeInput()?.focused());

  private hasStarted = false;

  constructor() {
    super();
    effect(() => {
      const { value, disabled } = this;
      const isTyping = this.focused();
      untracked(() => this.follow(value, disabled, isTyping));
    });
    for (const part of [this.dateTime, this.timeZone])
      this.subscriptions.add(part.valueChanges.subscribe(() => this.enter()));
    // Nobody could mend what is no longer shown.
    this.subscriptions.add(() => this.timeZone.setUnreadable());
  }

  private follow(value: unknown, disabled: boolean, isTyping: boolean): void {
    for (const part of [this.dateTime, this.timeZone]) {
      part.owner = this.control;
      if (disabled !== part.disabled) part[disabled ? 'disable' : 'enable'](silently);
    }
    const isOwn = this.hasStarted && this.patternUtil.isEqual(value ?? undefined, join(this.parts));
    // One part alone makes no value, and stays. A time that the clocks skip became another, shown once it is entered.
    if (isOwn && (isTyping || !value)) return;
    this.hasStarted = true;
    this.show(value || disabled ? split(value) : { timeZone: getLocalTimeZone() });
  }

  private show({ dateTime, timeZone }: Parts): void {
    this.dateTime.setValue(dateTime, silently);
    this.timeZone.setValue(timeZone, silently);
    this.checkZone();
  }

  /** Only what the user changed in a part is written. */
  private enter(): void {
    const { parts } = this;
    this.checkZone();
    if (this.patternUtil.isEqual(parts, split(this.value))) return;
    this.control.markAsTouched();
    this.control.markAsDirty();
    this.control.setValue(join(parts));
  }

  /** A time without its zone would look like an answer. */
  private checkZone(): void {
    const isMissing = this.parts.dateTime && !this.parts.timeZone;
    const message = SharedTermsTK.ValidatorValueRequired;
    this.timeZone.setUnreadable(isMissing ? this.say(message) : undefined);
  }

  private get parts(): Parts {
    return { dateTime: this.dateTime.value ?? undefined, timeZone: this.timeZone.value ?? undefined };
  }
}

/** Gives nothing for what is no zoned time, or is one of a zone that nobody knows. */
function split(value: unknown): Parts {
  const wallClock = isZonedDateTime(value) && instantToWallClock(parseISO(value.value), value.tz);
  return wallClock && isValid(wallClock)
    ? { dateTime: formatWallClock(wallClock, DATE_TIME_DATA_FORMAT), timeZone: value.tz }
    : { dateTime: undefined, timeZone: undefined };
}

function join({ dateTime, timeZone }: Parts): ZonedDateTime | undefined {
  if (!dateTime || !timeZone) return undefined;
  const instant = wallClockToInstant(parseWallClock(dateTime, DATE_TIME_DATA_FORMAT), timeZone);
  return { tz: timeZone, value: DateFunctions.getUTCTimestamp(instant) };
}
