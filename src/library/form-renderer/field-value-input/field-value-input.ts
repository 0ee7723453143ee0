import { Component } from '@angular/core';
import { FieldType } from '@sdk';
import { Signature } from '@library/inputs/signature/signature';
import { Email } from '@library/inputs/text/email';
import { Phone } from '@library/inputs/text/phone';
import { Text } from '@library/inputs/text/text';
import { Url } from '@library/inputs/text/url';
import { Textarea } from '@library/inputs/textarea/textarea';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** The input of every type of field that has none of its own. */
@Component({
  selector: 'kn-input',
  imports: [Email, FieldInputConnection, LabelNotes, Phone, Signature, Text, Textarea, Url],
  templateUrl: './field-value-input.html',
  // The page lays a field out once it comes near; until then it takes the room of a line of text.
  styles: `
    :host {
      display: block;
      content-visibility: auto;
      contain-intrinsic-height: auto 4.5rem;
    }
  `,
})
export class FieldValueInput extends FieldInput {
  protected readonly types = FieldType;
}
