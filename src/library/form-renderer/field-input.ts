import { Directive, Input, Signal, inject } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { KnControl } from '@library/controls/kn-control';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { FieldView } from '@library/form-engine/field-host/field-view';

/** The base of a form's inputs: each shows its field in one of the library's inputs, marked with `knFieldInput`. */
@Directive()
export abstract class FieldInput extends FieldView<KnControl> {
  protected get isDisabled(): Signal<boolean> {
    return this.node.disabled;
  }

  connect(input: KnControlValueAccessor): void {
    input.control = this.control;
    // Not by its signal, which would have the field drawn anew at each key.
    const { content } = this.node.answer;
    // Writing nothing would still check the whole form.
    if (content != null) input.value = content;
    input.valueChange?.subscribe((value) => this.contentChange?.emit(value));
  }

  /** What was scanned counts as typed, also when the input has gone meanwhile, which would report it. */
  protected answer(value: unknown): void {
    this.control.markAsDirty();
    this.control.setValue(value);
    this.node.answer.give(this.control.value);
  }
}

/**
 * Hands a field's control, value and classes to the input of the library that it stands on, and its answers to the
 * form. Bindings would do the same, and draw the whole form anew at each key.
 */
@Directive({ selector: '[knFieldInput]', host: { '[class]': 'field.cssClass' } })
export class FieldInputConnection {
  private readonly accessors = inject<KnControlValueAccessor[]>(NG_VALUE_ACCESSOR, { self: true });
  protected field!: FieldInput;

  @Input({ required: true })
  set knFieldInput(field: FieldInput) {
    this.field = field;
    field.connect(this.accessors[0]);
  }
}
