/*
 * Edits a text together with its mode, and keeps an inner text control in step with the outer one.
 * Typing goes from `textControl` through `awaitPause` to `write`, which sets the outer value; a
 * change of mode, or leaving the field during a pause, writes at once. The other way, an effect
 * hands outer values to `follow`, except the one that `written` already holds.
 */
import {
  Component,
  ElementRef,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { isStringNotEmpty } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControl } from '@library/controls/kn-control';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { TextLike, unknownCategory } from '../text-like';
import { Text } from '../text/text';
import { Textarea } from '../textarea/textarea';

export interface ExpressionInputValue {
  /**
   * `write` never gives an empty one: an empty text becomes null as a whole.
   */
  value: string;
  isExpression: boolean;
}

/**
 * Shared by the instances, so that each gets its own `fieldId`.
 */
let count = 0;

/** A text, or an expression that computes it. Its value is what was typed, also a wrong expression. */
@Component({
  selector: 'kn-expression',
  imports: [ErrorLine, Text, Textarea],
  templateUrl: './expression.html',
  styleUrl: './expression.css',
  providers: [provideValueAccessor(() => Expression)],
  host: {
    class: 'kn-input',
    '[class.focused]': 'field()?.focused() && !disabled',
    '[class.error]': 'control.showError && !disabled',
    '[class.disabled]': 'disabled',
    '[class.value]': '!!value',
  },
})
export class Expression extends KnControlValueAccessor<ExpressionInputValue> {
  readonly name = input<string>();
  /** Without one the mode is named, with null nothing is. */
  readonly label = input<string | null>();
  readonly placeholder = input<string>();
  readonly maxLength = input<number>();
  readonly autocomplete = input(unknownCategory());
  /** Milliseconds without a key before the value follows the text. */
  readonly debounce = input(300);

  override readonly valueChange = output<ExpressionInputValue | undefined>();

  /**
   * Must stand above `textControl`, which calls it while the fields are initialised.
   */
  private readonly text = injectText();
  private readonly parser = inject(ExpressionParser);

  readonly isExpression = signal(false);
  protected readonly modeName = computed(() =>
    this.text(this.isExpression() ? CommonTK.ExpressionLabel : CommonTK.ValueLabel),
  );
  /**
   * In text mode any text passes; as an expression it must be neither empty nor refused by the
   * parser.
   */
  protected readonly textControl = new KnControl<string>(
    ValidatorFunctions.custom(
      (text) => !this.isExpression() || (isStringNotEmpty(text) && this.parser.validate(text)),
      this.text(CommonTK.ExpressionInvalidErrorMessage),
    ),
  );
  /**
   * `revision` is read only so that this is computed again when the control changes.
   */
  protected readonly isTextWrong = computed(() => {
    this.textControl.revision();
    return this.textControl.invalid;
  });
  protected readonly fieldId = `kn-expression-${count++}`;
  protected readonly field = viewChild<TextLike>('field');

  private typing?: ReturnType<typeof setTimeout>;
  /** By the time that it comes back, the user may have typed on. */
  private written?: ExpressionInputValue | null;

  constructor() {
    super();
    const outside = computed(() => this.value);
    effect(() => {
      const value = outside();
      // Compared by identity: the object that `write` set is passed over, while an equal one from
      // code is followed.
      untracked(() => value === this.written || this.follow(value));
    });
    effect(() => {
      const { disabled, textControl } = this;
      // Both calls are silent, since the event would reach `awaitPause` like a typed key.
      if (disabled === textControl.disabled) return;
      if (disabled) textControl.disable({ emitEvent: false });
      else textControl.enable({ emitEvent: false });
    });
    this.subscriptions.add(this.textControl.valueChanges.subscribe(() => this.awaitPause()));
    this.subscriptions.add(() => clearTimeout(this.typing));
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener('focusout', () => {
      // A running pause means that the last text isn't written yet. Without one, merely passing
      // through the field doesn't make the control dirty.
      if (this.typing) this.write();
      this.control.markAsTouched();
    });
  }

  toggleExpression(): void {
    this.isExpression.update((isExpression) => !isExpression);
    // The text is the same, but its validity depends on the mode, and a changed signal doesn't
    // make the control check again.
    this.textControl.updateValueAndValidity({ emitEvent: false });
    this.write();
    this.control.markAsTouched();
  }

  private awaitPause(): void {
    // Each key starts the pause anew: at 300 ms, keys at 0 and 200 give one write at 500.
    clearTimeout(this.typing);
    this.typing = setTimeout(() => this.write(), this.debounce());
  }

  private write(): void {
    clearTimeout(this.typing);
    // Tells `focusout` that nothing is waiting.
    this.typing = undefined;
    const value = this.textControl.value;
    // Kept before the control is set, so that the effect recognises the value when it comes back.
    this.written = value ? { value, isExpression: this.isExpression() } : null;
    this.control.markAsDirty();
    this.control.setValue(this.written);
  }

  /** Without a value the mode stays. */
  private follow(value: ExpressionInputValue | null | undefined): void {
    this.written = value;
    if (value) this.isExpression.set(value.isExpression);
    // Silent, so that a value from outside isn't written back after a pause as if it had been
    // typed.
    this.textControl.setValue(value?.value ?? '', { emitEvent: false });
  }
}
