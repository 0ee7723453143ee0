/*
 * Shows the granted questions of a survey as rows, with a line of option names above them. The
 * number of options sets both the columns of that line and the `--options` style property, so
 * names and rows can be laid out alike. The line of names is hidden from assistive technology.
 * Errors and the disabled look come from the control of the survey as a whole.
 */
import { Component, OnInit } from '@angular/core';
import { Grid } from '@library/kit/grid/grid';
import { WideContent } from '@library/kit/wide-content/wide-content';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldHost } from '../../field-host/field-host';
import { FieldBox } from '../field-box/field-box';
import { FieldContainer } from '../field-container';

/** Questions that share their options: one row each, under the names of the options where there is room. */
@Component({
  selector: 'kn-survey',
  imports: [FieldBox, FieldHost, Grid, WideContent],
  template: `
    <kn-field-box
      [class]="field.width?.toLowerCase()"
      [field]="field"
      [small]="isDisabled() && isSummary"
      [error]="hasError()"
      [message]="message()"
    >
      <kn-wide-content class="rows" [style.--options]="field.options.length">
        <div class="names" aria-hidden="true">
          <div knGrid direction="Row" columnGap="sm" [columns]="field.options.length">
            @for (option of field.options; track option) {
              <span>{{ option.name }}</span>
            }
          </div>
        </div>
        @for (question of questions; track question) {
          <kn-field class="col- pad" [field]="question" [scope]="scope" />
        }
      </kn-wide-content>
    </kn-field-box>
  `,
  styleUrl: './survey.css',
  host: { class: 'kn-box', '[class.disabled]': 'isDisabled() && !isSummary' },
})
export class Survey extends FieldContainer implements OnInit {
  protected questions: RuntimeField[] = [];

  ngOnInit(): void {
    // Picked once on init. Questions without an identifier are kept here, while SurveyDescription
    // drops them.
    this.questions = this.field.fields.filter((question) => this.formService.isGranted(question));
  }
}
