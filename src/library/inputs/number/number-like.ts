import {
  Directive,
  ElementRef,
  Signal,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DeviceService } from '@library/foundation/device/device-service';
import { KeyboardKey, isComposing } from '@library/foundation/keyboard-key';
import { numberSigns, numberText } from '@library/foundation/number-text';
import { LabelledInput } from '../labelled-input';
import { unknownCategory } from '../text-like';
import { TypedText, showText, typeText } from '../typed-text';
import { NumberRules, readNumberText } from './read-number-text';

const directions: Partial<Record<string, number>> = { [KeyboardKey.ArrowUp]: 1, [KeyboardKey.ArrowDown]: -1 };

const leadingSign = /^\s*[-−–+]\s*/;
const isNegative = (text: string) => /^\s*[-−–]/.test(text);

/** What the inputs of one number have in common: a text field whose whole text is read at each key. */
@Directive({
  // The class "value" is there for other numbers only.
  host: { '[class.zero]': 'value === 0' },
})
export abstract class NumberLike<Value> extends LabelledInput<Value> {
  readonly autocomplete = input<string | null | undefined>(unknownCategory());

  readonly focusChange = output<boolean>();

  protected readonly typed = new TypedText(
    () => this.control,
    () => CommonTK.NumberInvalidErrorMessage,
  );
  readonly focused = this.typed.focused;

  private readonly element = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** The keypads of phones often have no minus. */
  protected readonly isPhone = inject(DeviceService).useNativeInput();
  protected readonly rules = computed((): NumberRules => {
    const { point, parting } = numberSigns();
    const isEnglish = parting === ',' && navigator.language.startsWith('en');
    return { point, isEnglish, ...this.limits() };
  });
  protected readonly text = computed(() => this.typed.text() ?? this.toText(this.toNumber(this.value)));
  /** For readers of the screen. */
  protected readonly number = computed(() => {
    const number = this.toNumber(this.value);
    return typeof number === 'number' ? number : null;
  });

  /** The user deletes, or goes on with decimals. */
  private isMidway = false;

  constructor() {
    super();
    effect(() => this.draw());
    afterNextRender(() => this.listen(this.field));
  }

  protected abstract readonly limits: Signal<Partial<NumberRules>>;
  /** What stands before the number. */
  protected readonly sign: Signal<string> = signal('');
  /** What an arrow key adds. */
  protected readonly stepSize: Signal<number> = signal(1);

  /** The number that the field shows; a value that holds none for certain stands there as it is. */
  protected abstract toNumber(value: Value | null | undefined): unknown;
  protected abstract toValue(number: number | undefined): Value | null | undefined;

  override get value(): Value | null | undefined {
    return super.value;
  }
  /** A page that writes each change back comes too late for a user who is midway. */
  override set value(value: Value | null | undefined) {
    if (this.isMidway) return;
    const isNew = !this.patternUtil.isEqual(value, this.control.value);
    super.value = value;
    if (isNew) this.typed.forget();
  }

  private get field(): HTMLInputElement {
    return this.element().nativeElement;
  }

  private toText(number: unknown): string {
    if (typeof number !== 'number') return String(number ?? '');
    const isWritten = !String(number).includes('e');
    const options = { useGrouping: false, maximumFractionDigits: 20 };
    return numberText(isWritten ? number : number.toLocaleString('en', options));
  }

  private draw(): void {
    showText(this.field, this.text());
  }

  /** Listeners of a template would have the whole form drawn anew at each key. */
  private listen(field: HTMLInputElement): void {
    field.addEventListener('beforeinput', (event) => this.filter(event));
    field.addEventListener('input', (event) => {
      const isDeleted = (event as InputEvent).inputType === 'deleteContentBackward';
      this.isMidway = isDeleted || /[.,]$/.test(field.value);
      this.take(field.value);
    });
    field.addEventListener('keydown', (event) => this.count(event));
    // Who looks a number up in another window has not left the field, and goes on after its decimal point.
    field.addEventListener('focus', (event) => this.focused() || this.enter(event));
    field.addEventListener('blur', () => field === document.activeElement || this.leave());
  }

  private enter(event: Event): void {
    this.typed.enter(event);
    this.focusChange.emit(true);
  }

  /** Keeps out letters, and signs of a key that bounced. What comes in one piece stays to be put right. */
  private filter(event: InputEvent): void {
    const { data, inputType } = event;
    if (inputType !== 'insertText' || data?.length !== 1) return;
    const { selectionStart, value } = this.field;
    const isBounce = /[-+.,]/.test(data) && value.charAt((selectionStart ?? 0) - 1) === data;
    if (isBounce || /\p{L}/u.test(data)) event.preventDefault();
  }

  private take(text: string, isLeft = false): void {
    const number = readNumberText(text, this.rules());
    // A minus is wrong only if no digit follows it.
    const isEmpty = isLeft ? !text.trim() : /^[-−–+.,\s]*$/.test(text);
    const isReadable = number !== undefined || isEmpty;
    const value = () => this.toValue(number === undefined ? undefined : Number(number));
    if (!isReadable && !isLeft) this.holdMessage();
    this.control.markAsDirty();
    this.typed.type(text, isReadable && (() => this.control.setValue(value())));
  }

  /** Half a number is no mistake yet, also in a field that was left before. */
  private holdMessage(): void {
    for (let control: KnControl | undefined = this.control; control; control = control.owner)
      control.markAsUntouched();
  }

  /** Everybody sees what was understood. */
  private leave(): void {
    const text = this.typed.text();
    const number = text && readNumberText(text, this.rules());
    if (text && !number) this.take(text, true);
    const isValue = !!number && Number(number) === this.toNumber(this.control.value);
    const understood = isValue ? numberText(number) : undefined;
    this.typed.leave(number || !text?.trim() ? understood : text);
    this.draw();
    this.isMidway = false;
    this.focusChange.emit(false);
    this.control.markAsTouched();
  }

  private count(event: KeyboardEvent): void {
    const direction = directions[event.key];
    if (!direction || isComposing(event)) return;
    event.preventDefault();
    const number = readNumberText(this.field.value || '0', this.rules());
    if (number === undefined) return;
    const step = this.stepSize();
    const decimals = Math.max(...[number, String(step)].map(countDecimals));
    const next = (Number(number) + direction * step).toFixed(decimals);
    const text = this.toText(Number(next) + 0);
    if (readNumberText(text, this.rules()) !== undefined) typeText(this.field, text);
  }

  /** The user goes on typing where the cursor was. */
  protected negate(): void {
    const { selectionStart, value } = this.field;
    const text = `${isNegative(value) ? '' : '-'}${value.replace(leadingSign, '')}`;
    typeText(this.field, text);
    const place = Math.max(0, (selectionStart ?? 0) + text.length - value.length);
    this.field.setSelectionRange(place, place);
  }
}

/** Of a number as code writes it. */
export const countDecimals = (number: string) => number.split('.')[1]?.length ?? 0;
