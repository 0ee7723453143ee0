import { Component } from '@angular/core';
import { FieldType } from '@sdk';
import { Text } from '@library/inputs/text/text';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** The input of every type of field that has none of its own. */
@Component({
  selector: 'kn-input',
  imports: [FieldInputConnection, LabelNotes, Text],
  templateUrl: './field-value-input.html',
})
export class FieldValueInput extends FieldInput {
  protected readonly types = FieldType;
}
