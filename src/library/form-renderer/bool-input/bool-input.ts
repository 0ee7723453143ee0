/*
 * Gives the template the choices of a yes-or-no question as pairs of a name and a boolean. Options
 * set on the field win and keep their order and names; a field without any gets a translated yes
 * and no, in that order.
 */
import { Component, computed } from '@angular/core';
import { FieldTemplate } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { BoolRadios } from '@library/inputs/radio/bool-radios';
import { Radio } from '@library/inputs/radio/radio';
import { Select } from '@library/inputs/select/select';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** A question that is answered with yes or no. */
@Component({
  selector: 'kn-bool',
  imports: [BoolRadios, Checkbox, FieldInputConnection, LabelNotes, Radio, Select],
  templateUrl: './bool-input.html',
})
export class BoolInput extends FieldInput {
  private readonly text = injectText();

  protected readonly templates = FieldTemplate;
  protected readonly options = computed(() => {
    const { options } = this.field;
    // Just the identifier 'true' becomes true: options 'true' and 'no' give true and false, and
    // 'True' would give false.
    if (options.length)
      return options.map(({ identifier, name }) => ({ name, value: identifier === 'true' }));
    return [
      { name: this.text(CommonTK.YesLabel), value: true },
      { name: this.text(CommonTK.NoLabel), value: false },
    ];
  });
}
