/*
 * Draws a divider line whose look follows the field's template.
 */
import { Component } from '@angular/core';
import { FieldTemplate } from '@sdk';
import { FieldView } from '../../field-host/field-view';

/**
 * A template that isn't listed gives undefined, which Angular renders as nothing, so the plain
 * divider remains.
 */
const looks: Partial<Record<FieldTemplate, string>> = {
  [FieldTemplate.DashedDivider]: 'dashed',
  [FieldTemplate.DottedDivider]: 'dotted',
  [FieldTemplate.DoubleDivider]: 'doubled',
  [FieldTemplate.Space]: 'space',
};

@Component({
  selector: 'kn-separator',
  template: `<div class="kn-divider medium {{ field.template && looks[field.template] }}"></div>`,
})
export class Separator extends FieldView {
  protected readonly looks = looks;
}
