import { Component, computed, signal } from '@angular/core';
import { FieldTemplate, FieldType, LayoutDirection } from '@sdk';
import { Chips } from '@library/inputs/chips/chips';
import { MultiChoice } from '@library/inputs/multi-choice/multi-choice';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** Several of the options of a field, or of the survey around it. */
@Component({
  selector: 'kn-multi-choice-input',
  imports: [Chips, FieldInputConnection, LabelNotes, MultiChoice],
  templateUrl: './multi-choice-input.html',
})
export class MultiChoiceInput extends FieldInput {
  protected readonly templates = FieldTemplate;
  protected readonly survey = computed(() => {
    const { parent } = this.field;
    return parent?.type === FieldType.Survey ? parent : undefined;
  });
  protected readonly rows = computed(() => {
    const { layoutDirection, options, columnCount } = this.field;
    const isFilledDown = layoutDirection === LayoutDirection.Column && options.length && columnCount;
    return isFilledDown ? Math.ceil(options.length / columnCount) : undefined;
  });

  /** Typed into the chips, which await new options each time that they ask, also for the same text. */
  protected readonly text = signal<string | undefined>(undefined, { equal: () => false });
  protected readonly found = computed(() => {
    const text = this.text()?.trim().toLowerCase() ?? '';
    return this.field.options.filter(({ name }) => name?.toLowerCase().includes(text));
  });
}
