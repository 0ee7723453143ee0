import { Directive, ElementRef, afterNextRender, effect, output, signal, viewChild } from '@angular/core';
import { LabelledInput } from '../labelled-input';

/**
 * What the inputs with a native number field have in common. Text and value are two things: while the field has the
 * focus the text is the user's, who may be on the way from "0" to "0.5"; otherwise it follows the value.
 */
@Directive()
export abstract class NumberLike<Value> extends LabelledInput<Value> {
  readonly focusChange = output<boolean>();

  readonly focused = signal(false);
  private readonly element = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** What the last key put into the text, or "delete". */
  private lastCharacter?: string | null;

  constructor() {
    super();
    afterNextRender(() => this.listen(this.field));
    effect(() => {
      const number = this.toNumber(this.value);
      if (!this.focused()) this.show(number);
    });
  }

  /** The number that the field shows for a value. */
  protected abstract toNumber(value: Value | null | undefined): number | undefined;
  protected abstract toValue(number: number | undefined): Value | null | undefined;

  override get value(): Value | null | undefined {
    return super.value;
  }
  /** A page that writes each change back comes too late for a user who goes on with a point, or deletes. */
  override set value(value: Value | null | undefined) {
    if (this.lastCharacter === '.' || this.lastCharacter === 'delete') return;
    const isNew = !this.patternUtil.isEqual(value, this.control.value);
    super.value = value;
    if (isNew) this.show(this.toNumber(value));
  }

  private get field(): HTMLInputElement {
    return this.element().nativeElement;
  }

  private read(): number | undefined {
    return this.field.value === '' ? undefined : Number(this.field.value);
  }

  private show(number: number | undefined): void {
    // "2.50" stays as it was typed.
    if (number !== this.read() || this.field.validity.badInput) this.field.value = String(number ?? '');
  }

  /** Listeners of a template would have the whole form drawn anew at each key. */
  private listen(field: HTMLInputElement): void {
    field.addEventListener('beforeinput', (event) => {
      if (event.data && this.refuses(event.data)) event.preventDefault();
    });
    field.addEventListener('input', (event) => {
      const { data, inputType } = event as InputEvent;
      this.lastCharacter = inputType === 'deleteContentBackward' ? 'delete' : data;
      this.enter(this.read());
    });
    field.addEventListener('focus', () => this.onFocusChange(true));
    field.addEventListener('blur', () => this.onFocusChange(false));
    // Scrolling the page would count the number up and down.
    field.addEventListener('wheel', () => field.blur(), { passive: true });
  }

  /** Whether the text would be no number any more, and the value lost. */
  private refuses(added: string): boolean {
    const text = this.field.value;
    const repeats = (sign: string) =>
      added.includes(sign) && (text.includes(sign) || this.lastCharacter === sign);
    return added.includes('e') || repeats('.') || repeats('-');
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
