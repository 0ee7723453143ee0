import { Component, ElementRef, computed, effect, inject, input, untracked, viewChild } from '@angular/core';
import { DataType, formatWallClock } from '@sdk';
import { ErrorMessage } from '@library/controls/error/error-message';
import { SaidByField } from '@library/controls/error/said-by-field';
import { KnControl } from '@library/controls/kn-control';
import { Underline } from '@library/controls/underline/underline';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DateConverter } from '@library/foundation/dates/date-converter';
import { readTypedDate } from '@library/foundation/dates/read-typed-date';
import { currentMinute } from '@library/foundation/dates/zones';
import { DeviceService } from '@library/foundation/device/device-service';
import { Icon } from '@library/kit/icon/icon';
import { focusQuietly, isFocusQuiet } from '@library/kit/modal/quiet-focus';
import { KeyboardKey } from '@library/foundation/keyboard-key';
import { DatePickerOpener } from '../date-picker/date-picker-opener';
import { toMinuteStep } from '../date-picker/time-picker/minute-step';
import { unknownCategory } from '../text-like';
import { TypedText, showText } from '../typed-text';
import { DateInputType, dateInputKinds } from './date-input-kinds';
import { PROPOSES_NOW } from './proposes-now';

/**
 * The field of the date and time inputs: shows the value of its control as a text to type in, with a picker under
 * it. Phones lay their own picker over the text. Only what the user enters is written into the control.
 */
@Component({
  selector: 'kn-date-input',
  imports: [ErrorMessage, Icon, SaidByField, Underline],
  templateUrl: './date-input.html',
  styleUrl: './date-input.css',
  host: { class: 'kn-input-field' },
})
export class DateInput {
  readonly type = input.required<DateInputType>();
  /** How the value is shown while nobody types. */
  readonly format = input<string | null>();
  readonly control = input.required<KnControl<string>>();
  readonly placeholder = input<string>();
  /** Seconds between the times that the picker offers. */
  readonly step = input<number | string | null>();
  /** Whose clocks tell what now is, by default the device's. */
  readonly timeZone = input<string>();
  readonly fieldId = input<string>();
  readonly name = input<string>();

  private readonly typed = new TypedText(
    () => this.control(),
    (text) => (this.read(`${text} AM`) ? CommonTK.HalfDayMissingErrorMessage : this.kind().unreadable),
  );
  readonly focused = this.typed.focused;

  private readonly proposesNow = inject(PROPOSES_NOW);
  private readonly picker = new DatePickerOpener();
  private readonly textField = viewChild.required<ElementRef<HTMLInputElement>>('textField');
  protected readonly isNative = inject(DeviceService).useNativeInput();
  protected readonly autocomplete = unknownCategory();

  private readonly converter = computed(() => new DateConverter(this.type(), this.format()));
  protected readonly kind = computed(() => dateInputKinds[this.type()]);
  protected readonly hint = computed(() => this.placeholder() ?? this.converter().placeholderFormat);
  protected readonly disabled = computed(() => this.drawnControl.disabled);
  /** Nothing when the control holds what can't be read. */
  private readonly value = computed(() => {
    const { value } = this.drawnControl;
    return value ? this.converter().normalizeModelValue(value) : undefined;
  });

  protected readonly text = computed(() => {
    const { inputFormat, displayFormat } = this.converter();
    const typed = this.typed.text();
    if (typed !== undefined) return typed;
    // What can't be read for certain stands there as it is.
    if (!this.value()) return String(this.drawnControl.value ?? '');
    return this.valueIn(this.focused() && !this.isNative ? inputFormat : displayFormat);
  });
  protected readonly nativeText = computed(() => this.valueIn(this.kind().nativeFormat));
  protected readonly errorMessage = computed<string | undefined>(() => {
    const control = this.drawnControl;
    return control.showError ? control.errors?.['message'] : undefined;
  });

  /** It has a text that is no value, or was emptied. */
  private readonly holdsNoValue = computed(() => {
    const text = this.typed.text();
    return text === undefined ? !this.value() && !!this.drawnControl.value : !this.read(text);
  });
  /** What an open picker goes on from; where nothing can be read it stays as it is. */
  private readonly readable = computed(() => {
    const text = this.typed.text();
    return text !== undefined && this.holdsNoValue() ? this.readPart(text) : this.value();
  });

  /** The focus that comes next is the pointer's. */
  private isPressed = false;
  /** The present time that a press has entered, until another is chosen. */
  private proposed?: string;

  constructor() {
    // Listeners of the template would have the form around the field drawn anew.
    const host: HTMLElement = inject(ElementRef).nativeElement;
    // A press on the message below is none on the field.
    const onField = (event: 'pointerdown' | 'click', work: (event: MouseEvent) => void) =>
      host.addEventListener(event, (press) => press.target instanceof HTMLInputElement && work(press));
    onField('pointerdown', () => (this.isPressed = !this.focused()));
    host.addEventListener('focusin', (event) => this.onFocus(event));
    host.addEventListener('focusout', (event) => this.onBlur(event));
    host.addEventListener('input', (event) => this.onInput(event.target as HTMLInputElement));
    onField('click', (event) => this.onClick(event));
    host.addEventListener('keydown', ({ key }) => key === KeyboardKey.ArrowDown && this.openPicker());
    effect(() => this.draw());
    effect(() => {
      this.control();
      this.disabled();
      untracked(() => this.picker.close());
    });
  }

  private onFocus(event: Event): void {
    // The window had lost the focus, not the field.
    if (this.focused()) return;
    this.typed.enter(event);
    if (this.isNative) return;
    if (!isFocusQuiet()) this.openPicker();
    // The keyboard selects what it comes to, a press puts the cursor where it was.
    if (this.isPressed) this.draw();
    else this.select();
    this.isPressed = false;
  }

  /** Who comes along the keyboard may only pass through: the present time is for who presses an empty field. */
  private onClick({ detail }: MouseEvent): void {
    const isEmpty = !this.text() && this.typed.text() === undefined;
    if (isEmpty && this.proposesNow && !this.isNative && !this.disabled()) {
      this.proposed = this.now();
      this.enter(this.proposed);
      this.select();
    } else if (this.isProposed) this.selectAfterPress(detail > 1);
    this.openPicker();
  }

  private get isProposed(): boolean {
    return !!this.proposed && this.value() === this.proposed && this.typed.text() === undefined;
  }

  /** Browsers end a selection that is pressed only after its click. Who has marked a part by pulling wants just that. */
  private selectAfterPress(isTwofold: boolean): void {
    setTimeout(() => {
      const { selectionStart, selectionEnd } = this.textField().nativeElement;
      if (this.isProposed && (isTwofold || selectionStart === selectionEnd)) this.select();
    });
  }

  /** What is typed next takes the place of the whole text. */
  private select(): void {
    this.draw();
    this.textField().nativeElement.select();
  }

  private draw(): void {
    showText(this.textField().nativeElement, this.text());
  }

  private onBlur({ target }: Event): void {
    if (target === document.activeElement) return;
    this.leave();
    this.draw();
    if (!this.disabled()) this.control().markAsTouched();
  }

  /** A text that is no value stays, to be put right. That the field was emptied counts while its picker is open. */
  private leave(): void {
    const text = this.typed.text();
    this.typed.leave(this.holdsNoValue() && (text?.trim() || this.picker.isOpen) ? text : undefined);
  }

  private onInput({ type, value: text }: HTMLInputElement): void {
    if (type !== 'text') return this.onNativeInput(text);
    const value = this.read(text);
    // Half a date leaves the value as it was.
    this.typed.type(text, (!!value || !text.trim()) && (() => this.enter(value)));
  }

  private onNativeInput(text: string): void {
    // Some devices report what was there when their picker opens; the value may know its seconds.
    if (text === this.nativeText()) return;
    const { modelFormat } = this.converter();
    this.enter(this.converter().convertValue(text, this.kind().nativeFormat, modelFormat));
  }

  private enter(value: string | undefined): void {
    const control = this.control();
    if (control.disabled || (control.value ?? undefined) === value) return;
    control.markAsDirty();
    control.setValue(value);
  }

  private openPicker(): void {
    const entry = this.typed.entry();
    if (!entry || this.isNative || this.disabled() || this.picker.isOpen) return;
    void this.usePicker(entry);
  }

  private async usePicker(entry: Event): Promise<void> {
    const control = this.control();
    const field = this.textField().nativeElement;
    const data = {
      type: this.type(),
      value: this.readable,
      // A whole day is an answer together with the time that the picker shows.
      holdsNoValue: computed(() => this.holdsNoValue() && !this.readDay(this.typed.text())),
      errorMessage: this.errorMessage,
      step: this.step(),
      amPm: this.converter().inputFormat.includes('a'),
      timeZone: this.timeZone(),
    };
    const hadFocus = await this.picker.open(field, entry, data, (value) => this.pick(value));
    control.markAsTouched();
    // Without the picker: it has just been used.
    if (hadFocus) focusQuietly(field);
    else if (!this.focused()) this.leave();
  }

  private pick(value: string | undefined): void {
    this.proposed = undefined;
    this.typed.forget();
    this.enter(value);
  }

  private now(): string {
    const { step, timeZone, type } = this;
    const minutes = type() === DataType.Date ? 1 : toMinuteStep(step());
    return formatWallClock(currentMinute(minutes, timeZone()), this.converter().modelFormat);
  }

  private read(text: string): string | undefined {
    const { displayFormat, inputFormat } = this.converter();
    return (
      this.converter().fromInputToModel(text) ??
      readTypedDate(text, this.type(), inputFormat.includes('a')) ??
      // A month that is written out leaves no doubt.
      (displayFormat.includes('MMM') ? this.converter().fromDisplayToModel(text.trim()) : undefined)
    );
  }

  /** A day without its time, or a time without its half of the day: the picker completes it. */
  private readPart(text: string): string | undefined {
    const day = this.readDay(text);
    return day ? day + (this.value() ?? this.now()).slice(day.length) : this.read(`${text} AM`);
  }

  private readDay(text = ''): string | undefined {
    return this.type() === DataType.DateTime ? readTypedDate(text, DataType.Date, false) : undefined;
  }

  private valueIn(pattern: string): string {
    const value = this.value();
    return (value && this.converter().convertValue(value, this.converter().modelFormat, pattern)) ?? '';
  }

  /** Whatever reads it is worked out anew with each change of its value and state. */
  private get drawnControl(): KnControl<string> {
    const control = this.control();
    control.revision();
    return control;
  }
}
