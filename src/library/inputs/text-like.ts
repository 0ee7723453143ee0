import { Directive, computed, input, output, viewChild } from '@angular/core';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';

let count = 0;

/** What the inputs that edit one text have in common; the native element is bound by `knControl`. */
@Directive({
  host: {
    class: 'kn-input',
    // The native element has it.
    '[attr.id]': 'null',
    '[class.focused]': 'focused() && !disabled',
    '[class.error]': 'control.showError && !disabled',
    '[class.disabled]': 'disabled',
    '[class.value]': '!!value',
  },
})
export abstract class TextLike extends KnControlValueAccessor<string> {
  readonly id = input<string>();
  readonly name = input<string>();
  readonly label = input<string>();
  readonly placeholder = input<string>();
  readonly maxLength = input<number>();
  readonly autocomplete = input<string | null | undefined>(unknownCategory());

  override readonly valueChange = output<string | undefined>();

  protected readonly focused = computed(() => !!this.field()?.focused());
  private readonly field = viewChild(NativeControl);
  /** Ties the label to the native element where the page gives no `id`. */
  protected readonly fieldId = `kn-field-${count++}`;
}

/** Browsers offer stored entries for every category that they know, even where told not to: name one they don't. */
export function unknownCategory(): string {
  return Math.random().toString(36).slice(2, 18);
}
