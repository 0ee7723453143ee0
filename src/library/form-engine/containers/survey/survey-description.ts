/*
 * Shows the questions of a survey as an ordinary field list in a small box. On init each granted
 * question that has an identifier is turned into a presented field that carries the options of the
 * survey, since the options are defined there.
 */
import { Component, OnInit, inject } from '@angular/core';
import { RuntimeField } from '@library/data/runtime-definition';
import { presentField } from '../../definition/original-field';
import { ScopeManager } from '../../scope/scope-manager';
import { FieldBox } from '../field-box/field-box';
import { FieldContainer } from '../field-container';
import { FieldList } from '../field-list/field-list';

/** A survey that can only be read: each question names the chosen option. */
@Component({
  selector: 'kn-survey-description',
  imports: [FieldBox, FieldList],
  template: `
    <kn-field-box small [field]="field">
      <kn-field-list [fields]="questions" [scope]="scope" />
    </kn-field-box>
  `,
  styles: ':host { display: block; }',
  host: { class: 'kn-box' },
})
export class SurveyDescription extends FieldContainer implements OnInit {
  /**
   * The ScopeManager's fields, not the survey's own: `ngOnInit` looks each question up here and
   * falls back to its definition if it isn't found.
   */
  private readonly fields = inject(ScopeManager).fields;
  protected questions: RuntimeField[] = [];

  ngOnInit(): void {
    const { fields, options } = this.field;
    this.questions = fields
      .filter((question) => question.identifier && this.formService.isGranted(question))
      // As their variations ask them.
      .map((question) => presentField(this.fields.find(question)?.field() ?? question, { options }));
  }
}
