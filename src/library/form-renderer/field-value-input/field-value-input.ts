import { Component } from '@angular/core';
import { FieldType } from '@sdk';
import { currencySign } from '@library/display/texts/number-texts';
import { BarcodeScanner } from '@library/inputs/barcode-scanner/barcode-scanner';
import { Cost } from '@library/inputs/cost/cost';
import { KnDate } from '@library/inputs/date/date';
import { DatetimeTz } from '@library/inputs/datetime-tz/datetime-tz';
import { KnDatetime } from '@library/inputs/datetime/datetime';
import { NumberInput } from '@library/inputs/number/number-input';
import { Signature } from '@library/inputs/signature/signature';
import { Email } from '@library/inputs/text/email';
import { Phone } from '@library/inputs/text/phone';
import { Text } from '@library/inputs/text/text';
import { Url } from '@library/inputs/text/url';
import { Textarea } from '@library/inputs/textarea/textarea';
import { KnTime } from '@library/inputs/time/time';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** The input of every type of field that has none of its own. */
@Component({
  selector: 'kn-input',
  imports: [
    BarcodeScanner,
    Cost,
    DatetimeTz,
    Email,
    FieldInputConnection,
    KnDate,
    KnDatetime,
    KnTime,
    LabelNotes,
    NumberInput,
    Phone,
    Signature,
    Text,
    Textarea,
    Url,
  ],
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
  protected readonly signOf = currencySign;
}
