/*
 * Shows a label with a button that opens the value's content in a modal, leaving the opening to
 * `ContentButton`. Without a label the translated text for viewing takes its place; an empty label
 * counts as given and stays empty.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataDisplayContentModalValue } from '@library/data/display/data-display-value';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { isDataDisplayContentModalValue } from '../values/value-guards';
import { ContentButton } from './content-button';

@Component({
  selector: 'kn-data-display-content-modal',
  imports: [ContentButton, TranslatePipe],
  template: `
    <kn-content-button [content]="data().content">
      <span>{{ data().label ?? (keys.ActionView | translate) }}</span>
    </kn-content-button>
  `,
  styleUrl: './data-display-value.css',
})
export class DataDisplayContentModal {
  /**
   * Fulfils `DataDisplayComponentType`, by which a component is matched to a value.
   */
  static readonly isDataAccepted = isDataDisplayContentModalValue;
  readonly data = input.required<DataDisplayContentModalValue>();
  protected readonly keys = SharedTermsTK;
}
