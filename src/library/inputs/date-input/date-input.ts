import {
  Component,
  DestroyRef,
  ElementRef,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { DataType, formatWallClock } from '@sdk';
import { ErrorMessage } from '@library/controls/error/error-message';
import { SaidByField } from '@library/controls/error/said-by-field';
import { KnControl } from '@library/controls/kn-control';
import { Underline } from '@library/controls/underline/underline';
import { DateConverter } from '@library/foundation/dates/date-converter';
import { readTypedDate } from '@library/foundation/dates/read-typed-date';
import { currentMinute } from '@library/foundation/dates/zones';
import { DeviceService } from '@library/foundation/device/device-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Icon } from '@library/kit/icon/icon';
import { isFocusQuiet } from '@library/kit/modal/quiet-focus';
import { KeyboardKey } from '@library/foundation/keyboard-key';
import { DatePickerOpener } from '../date-picker/date-picker-opener';
import { toMinuteStep } from '../date-picker/time-picker/minute-step';
import { unknownCategory } from '../text-like';
import { DateInputType, dateInputKinds } from './date-input-kinds';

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

  readonly focused = signal(false);

  private readonly say = injectText();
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

  /** What the user typed since the field got the focus. What can't be read stays until it is put right. */
  private readonly typed = signal<string | undefined>(undefined);
  protected readonly text = computed(() => {
    const { inputFormat, displayFormat } = this.converter();
    return this.typed() ?? this.valueIn(this.focused() && !this.isNative ? inputFormat : displayFormat);
  });
  protected readonly nativeText = computed(() => this.valueIn(this.kind().nativeFormat));
  protected readonly errorMessage = computed<string | undefined>(() => {
    const control = this.drawnControl;
    return control.showError ? control.errors?.['message'] : undefined;
  });

  private entry?: Event;
  /** By the pointer; who comes along the keyboard, or is led here, may only pass through. */
  private isPressed = false;
  /** The present time stands in the field, and nobody has touched it yet. */
  private isPrefilled = false;

  constructor() {
    // Listeners of the template would have the form around the field drawn anew.
    const host: HTMLElement = inject(ElementRef).nativeElement;
    host.addEventListener('pointerdown', () => (this.isPressed = true));
    // Some browsers drop the selection when the button is let go.
    host.addEventListener('mouseup', (event) => this.isPrefilled && event.preventDefault());
    host.addEventListener('focusin', (event) => this.onFocus(event));
    host.addEventListener('focusout', (event) => this.onBlur(event));
    host.addEventListener('input', (event) => this.onInput(event.target as HTMLInputElement));
    host.addEventListener('click', () => this.onClick());
    host.addEventListener('keydown', ({ key }) => key === KeyboardKey.ArrowDown && this.openPicker());
    effect(() => {
      this.control();
      const isDisabled = this.disabled();
      untracked(() => this.startAnew(isDisabled));
    });
    // A value from elsewhere takes the place of a text that was no value.
    effect(() => {
      this.value();
      untracked(() => !this.focused() && this.setTyped(undefined));
    });
    inject(DestroyRef).onDestroy(() => this.control().setUnreadable());
  }

  /** What was typed or opened for one control is not for the next. */
  private startAnew(isDisabled: boolean): void {
    this.setTyped(undefined);
    this.picker.close();
    // A field that is disabled loses the focus without a word.
    if (isDisabled) this.focused.set(false);
  }

  private onFocus(event: Event): void {
    // The window had lost the focus, not the field.
    if (this.focused()) return;
    this.focused.set(true);
    this.entry = event;
    const isPressed = this.isPressed;
    if (isPressed) this.prefill();
    this.isPressed = false;
    if (!isFocusQuiet()) this.openPicker();
    // At once: the next key belongs to this text.
    const field = this.textField().nativeElement;
    field.value = this.text();
    // The keyboard selects what it comes to, and this text is another one than the browser has selected.
    if (this.isPrefilled || !isPressed) field.select();
  }

  private onClick(): void {
    this.prefill();
    // The press that brought the focus also moved the cursor; what is typed takes the place of the present time.
    if (this.isPrefilled && this.typed() === undefined) {
      const field = this.textField().nativeElement;
      field.value = this.text();
      field.select();
    }
    this.isPrefilled = false;
    this.openPicker();
  }

  private onBlur({ target }: Event): void {
    if (target === document.activeElement) return;
    const typed = this.typed();
    this.focused.set(false);
    if (!typed || this.read(typed)) {
      this.setTyped(undefined);
      // The binding does not notice a text that came and went within a moment.
      this.textField().nativeElement.value = this.text();
    }
    if (!this.disabled()) this.control().markAsTouched();
  }

  private setTyped(text: string | undefined): void {
    this.typed.set(text);
    const isUnreadable = !!text?.trim() && !this.read(text);
    this.control().setUnreadable(isUnreadable ? this.say(this.kind().unreadable) : undefined);
  }

  private onInput({ type, value: text }: HTMLInputElement): void {
    if (type !== 'text') return this.onNativeInput(text);
    this.setTyped(text);
    const value = this.read(text);
    // Half a date leaves the value as it was.
    if (value || !text.trim()) this.enter(value);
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
    if (!this.entry || !this.focused() || this.isNative || this.disabled() || this.picker.isOpen) return;
    void this.usePicker(this.entry);
  }

  /** An empty field that is pressed takes the present time. */
  private prefill(): void {
    if (this.isNative || this.disabled() || this.control().value || this.text()) return;
    this.isPrefilled = true;
    this.enter(this.now());
  }

  private async usePicker(entry: Event): Promise<void> {
    const control = this.control();
    const field = this.textField().nativeElement;
    const data = {
      type: this.type(),
      value: this.value,
      errorMessage: this.errorMessage,
      step: this.step(),
      amPm: this.converter().inputFormat.includes('a'),
      timeZone: this.timeZone(),
    };
    const hadFocus = await this.picker.open(field, entry, data, (value) => this.pick(value));
    control.markAsTouched();
    if (!hadFocus) return;
    // Without the picker: it has just been used.
    this.focused.set(true);
    field.focus();
  }

  private pick(value: string | undefined): void {
    this.setTyped(undefined);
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
