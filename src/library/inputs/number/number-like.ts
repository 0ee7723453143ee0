import {
  DestroyRef,
  Directive,
  ElementRef,
  afterNextRender,
  effect,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { ToastService } from '@library/kit/toast/toast.service';
import { LabelledInput } from '../labelled-input';
import { isExact, isThousands, readNumberText } from './read-number-text';

/** Chromium takes the point in every language, Safari the system's sign, Firefox that of the page's language. */
function findSeparator(): string {
  const { language, vendor } = navigator;
  if (vendor.startsWith('Google')) return '.';
  try {
    const written = (1.5).toLocaleString(
      vendor.startsWith('Apple') ? language : document.documentElement.lang,
    );
    return written.replace(/\d/g, '');
  } catch {
    // A system may name no language at all.
    return '.';
  }
}

/**
 * What the inputs with a native number field have in common. Text and value are two things: while the field has the
 * focus the text is the user's, who may be on the way from "0" to "0.5"; otherwise it follows the value. A text that
 * is no value stays in the field, with a message, until it is put right.
 */
@Directive()
export abstract class NumberLike<Value> extends LabelledInput<Value> {
  readonly focusChange = output<boolean>();

  readonly focused = signal(false);
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(ToastService);
  private readonly element = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly isUnreadable = signal(false);
  /** What the last key put into the text, or "delete". */
  private lastCharacter?: string | null;
  /** The point in the text was typed as a comma. */
  private hasComma = false;
  /** The field tells no text that is no number, not even whether a digit is in it. */
  private hasDigits = false;
  private isInserting = false;

  constructor() {
    super();
    // The text is gone with its field.
    inject(DestroyRef).onDestroy(() => this.control.setUnreadable());
    afterNextRender(() => this.listen(this.field));
    effect(() => {
      const number = this.toNumber(this.value);
      if (!this.focused() && !this.isUnreadable()) this.show(number);
    });
  }

  /** The number that the field shows for a value. */
  protected abstract toNumber(value: Value | null | undefined): number | undefined;
  protected abstract toValue(number: number | undefined): Value | null | undefined;

  /** Whether a typed number can be a value. */
  protected accepts(_number: number): boolean {
    return true;
  }

  override get value(): Value | null | undefined {
    return super.value;
  }
  /** A page that writes each change back comes too late for a user who goes on with a point, or deletes. */
  override set value(value: Value | null | undefined) {
    if (this.lastCharacter === '.' || this.lastCharacter === 'delete') return;
    const isNew = !this.patternUtil.isEqual(value, this.control.value);
    super.value = value;
    if (!isNew) return;
    this.setUnreadable(false);
    this.show(this.toNumber(value));
  }

  private get field(): HTMLInputElement {
    return this.element().nativeElement;
  }

  private get language(): string {
    return this.translate.getCurrentLang() ?? 'en';
  }

  /** Nothing for an empty field, and NaN for a text that is no number. */
  private read(): number | undefined {
    const { validity, value } = this.field;
    if (validity.badInput) return this.hasDigits ? NaN : undefined;
    if (value === '') return undefined;
    if (!isExact(value)) return NaN;
    const isGrouped = this.hasComma && isThousands(value.replace('.', ','), this.language);
    return Number(isGrouped ? value.replace('.', '') : value);
  }

  private show(number: number | undefined): void {
    // "2.50" stays as it was typed.
    const isShown = number === (this.field.value === '' ? undefined : Number(this.field.value));
    if (!isShown || this.field.validity.badInput) this.field.value = String(number ?? '');
  }

  /** Listeners of a template would have the whole form drawn anew at each key. */
  private listen(field: HTMLInputElement): void {
    field.addEventListener('beforeinput', (event) => this.filter(event));
    field.addEventListener('input', (event) => {
      const { data, inputType } = event as InputEvent;
      this.lastCharacter = inputType === 'deleteContentBackward' ? 'delete' : data;
      this.take(this.read());
    });
    field.addEventListener('focus', () => this.onFocusChange(true));
    field.addEventListener('blur', () => this.onFocusChange(false));
    // Scrolling the page would count the number up and down.
    field.addEventListener('wheel', () => field.blur(), { passive: true });
  }

  private take(number: number | undefined): void {
    const isReadable = number === undefined || (!Number.isNaN(number) && this.accepts(number));
    this.setUnreadable(!isReadable);
    if (isReadable) this.enter(number);
    else this.control.markAsDirty();
  }

  private setUnreadable(isUnreadable: boolean): void {
    this.isUnreadable.set(isUnreadable);
    const message = isUnreadable
      ? (this.translate.instant(CommonTK.NumberInvalidErrorMessage) as string)
      : undefined;
    this.control.setUnreadable(message);
  }

  /** Keeps out what would make the text no number. Browsers differ: some drop a comma, some take any letter. */
  private filter(event: InputEvent): void {
    const data = event.data ?? event.dataTransfer?.getData('text/plain');
    if (!data || this.isInserting) return;
    // The new text takes the place of what is selected.
    const selected = getSelection()?.toString() ?? '';
    const kept = this.field.value.replace(selected, '');
    const entered =
      data.length > 1 ? readNumberText(data, this.language) : data.replace(/[−–]/, '-').replace(',', '.');
    const repeats = (sign: string) =>
      !!entered?.includes(sign) && (kept.includes(sign) || (!selected && this.lastCharacter === sign));
    if (!entered || !/^[-.\d]+$/.test(entered) || repeats('.') || repeats('-')) {
      event.preventDefault();
      if (data.length > 1)
        this.toasts.warning(this.translate.instant(CommonTK.NumberInvalidErrorMessage) as string);
      return;
    }
    this.hasDigits = /\d/.test(kept + entered);
    if (entered.includes('.')) this.hasComma = data === ',';
    const written = entered.replace('.', findSeparator());
    if (written === data) return;
    event.preventDefault();
    this.isInserting = true;
    // Only this way can the user undo it.
    document.execCommand('insertText', false, written);
    this.isInserting = false;
  }

  protected enter(number: number | undefined): void {
    this.control.markAsDirty();
    this.control.setValue(this.toValue(number));
  }

  protected onFocusChange(isFocused: boolean): void {
    this.focused.set(isFocused);
    this.focusChange.emit(isFocused);
    if (isFocused) return;
    this.lastCharacter = undefined;
    this.control.markAsTouched();
  }
}
