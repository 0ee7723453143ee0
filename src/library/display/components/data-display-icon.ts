/*
 * Shows an icon chosen by name. The colour of the value is applied as a CSS class, so it has to be
 * a class name and not a colour code.
 */
import { Component, input } from '@angular/core';
import { DataDisplayIconValue } from '@library/data/display/data-display-value';
import { Icon } from '@library/kit/icon/icon';
import { isDataDisplayIconValue } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-icon',
  imports: [Icon],
  template: '<kn-icon [name]="data().icon" [class]="data().colour" />',
  styleUrl: './data-display-value.css',
})
export class DataDisplayIcon {
  static readonly isDataAccepted = isDataDisplayIconValue;
  readonly data = input.required<DataDisplayIconValue>();
}
