import { Component, computed, effect, input, untracked, viewChild } from '@angular/core';
import {
  DATE_TIME_DATA_FORMAT,
  DataType,
  ZonedDateTime,
  formatWallClock,
  getLocalTimeZone,
  isDictionary,
  isNotNull,
  isOffsetDateTime,
  isZonedDateTime,
  parseWallClock,
} from '@sdk';
import { isValid, parseISO } from 'date-fns';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControl } from '@library/controls/kn-control';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DateConverter } from '@library/foundation/dates/date-converter';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { instantToWallClock, wallClockToInstant } from '@library/foundation/dates/zones';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { KnDatetime } from '../datetime/datetime';
import { LabelledInput } from '../labelled-input';
import { Timezone } from '../timezone/timezone';

const silently = { emitEvent: false };
const converter = new DateConverter(DataType.DateTime);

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
    this.subscriptions.add(() => this.forgetErrors());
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
    // What was stored without a zone goes through as it is.
    this.forgetErrors();
  }

  private forgetErrors(): void {
    this.timeZone.setUnreadable();
    this.control.setUnreadable();
  }

  /** Only what the user changed in a part is written. */
  private enter(): void {
    const { parts } = this;
    this.checkZone();
    if (this.patternUtil.isEqual(parts, split(this.value))) return;
    const value = join(parts);
    const isOdd = !value && parts.dateTime && parts.timeZone;
    this.control.setUnreadable(isOdd ? this.say(CommonTK.DatetimeInvalidErrorMessage) : undefined);
    this.control.markAsTouched();
    this.control.markAsDirty();
    this.control.setValue(value);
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

/** What is no zoned time, or is one of a zone that nobody knows, stands there as it was stored. */
function split(stored: unknown): Parts {
  const value = isOffsetDateTime(stored) ? { value: stored, tz: getLocalTimeZone() } : stored;
  if (!isZonedDateTime(value)) return { dateTime: toText(value), timeZone: undefined };
  const wallClock = instantToWallClock(parseISO(value.value), value.tz);
  return isValid(wallClock)
    ? { dateTime: formatWallClock(wallClock, DATE_TIME_DATA_FORMAT), timeZone: value.tz }
    : { dateTime: toText(value), timeZone: undefined };
}

function toText(stored: unknown): string | undefined {
  const text = isDictionary(stored) ? [stored['value'], stored['tz']].filter(isNotNull).join(' ') : stored;
  return text ? (converter.normalizeModelValue(String(text)) ?? String(text)) : undefined;
}

function join({ dateTime, timeZone }: Parts): ZonedDateTime | undefined {
  if (!dateTime || !timeZone) return undefined;
  const [first] = dateTime.split(' ');
  // The instant is certain, also beside a zone that nobody knows.
  const instant = isOffsetDateTime(first)
    ? parseISO(first)
    : wallClockToInstant(parseWallClock(dateTime, DATE_TIME_DATA_FORMAT), timeZone);
  return isValid(instant) ? { tz: timeZone, value: DateFunctions.getUTCTimestamp(instant) } : undefined;
}
