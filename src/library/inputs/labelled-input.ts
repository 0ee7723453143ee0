import { Directive, Signal, input, output } from '@angular/core';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';

let count = 0;

/** What the inputs with a label and one field have in common. */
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
export abstract class LabelledInput<Value> extends KnControlValueAccessor<Value> {
  readonly id = input<string>();
  readonly name = input<string>();
  readonly label = input<string>();
  readonly placeholder = input<string>();

  override readonly valueChange = output<Value | undefined>();

  abstract readonly focused: Signal<boolean>;
  /** Ties the label to the native element where the page gives no `id`. */
  readonly fieldId = `kn-field-${count++}`;
}
