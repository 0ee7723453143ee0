import { Component, inputBinding } from '@angular/core';
import { FieldType } from '@sdk';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { BarcodeScanner } from '@library/inputs/barcode-scanner/barcode-scanner';
import { Text } from '@library/inputs/text/text';
import { Textarea } from '@library/inputs/textarea/textarea';
import { ValueInput } from '@library/inputs/value-input/value-input';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** The input of every type of field that has none of its own. Forms have most of text: these are drawn directly. */
@Component({
  selector: 'kn-input',
  imports: [BarcodeScanner, FieldInputConnection, LabelNotes, Text, ValueInput],
  templateUrl: './field-value-input.html',
  styles: `
    :host {
      display: block;
      /* For the mark of the focus. */
      overflow-clip-margin: 0.5rem;
    }
  `,
  host: { class: 'kn-when-near' },
})
export class FieldValueInput extends FieldInput {
  protected readonly types = FieldType;
  protected readonly link = {
    directives: [{ type: FieldInputConnection, bindings: [inputBinding('knFieldInput', () => this)] }],
  };
  /** Of a field of several lines: a scan adds to them. */
  protected textarea?: Textarea;

  override connect(input: KnControlValueAccessor): void {
    super.connect(input);
    if (input instanceof Textarea) this.textarea = input;
  }
}
