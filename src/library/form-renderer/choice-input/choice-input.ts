import { Component, computed, inject } from '@angular/core';
import { FieldTemplate, FieldType, isDataSeed } from '@sdk';
import { DataSeedMappingsDisplay } from '@library/display/list/data-seed-mappings-display';
import { FormFieldService } from '@library/form-engine/behaviours/form-field-service';
import { ContentRadios } from '@library/inputs/radio/content-radios';
import { Radio } from '@library/inputs/radio/radio';
import { Select } from '@library/inputs/select/select';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

const { DropDown, OptionWithContent, Radio: Buttons, RadioWithContent } = FieldTemplate;
const drawn: (string | undefined)[] = [DropDown, OptionWithContent, Buttons, RadioWithContent];

/** One of several options: those of the field, of its data source, or of the survey around it. */
@Component({
  selector: 'kn-choice-input',
  imports: [ContentRadios, DataSeedMappingsDisplay, FieldInputConnection, LabelNotes, Radio, Select],
  templateUrl: './choice-input.html',
})
export class ChoiceInput extends FieldInput {
  private readonly rules = inject(FormFieldService);

  protected readonly templates = FieldTemplate;
  /** The form could not be sent without the answer. */
  protected readonly template = computed(() => {
    const { template, isRequired } = this.field;
    return isRequired && !drawn.includes(template) ? FieldTemplate.DropDown : template;
  });
  protected readonly survey = computed(() => {
    const { parent } = this.field;
    return parent?.type === FieldType.Survey ? parent : undefined;
  });
  /** Of a record the whole is stored, of an option its identifier. */
  protected readonly properties = computed(() =>
    this.field.sourceConfig
      ? { name: '_display', value: undefined, trackBy: '_id' }
      : { name: 'name', value: 'identifier', trackBy: 'identifier' },
  );
  protected readonly seed = computed(() => (isDataSeed(this.content) ? this.content : undefined));

  retry(): void {
    void this.rules.updateDataSourceOptions();
  }
}
