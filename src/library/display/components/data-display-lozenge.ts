/*
 * Shows a label as a lozenge. The colour is bound as a class beside the fixed `kn-lozenge`, which
 * stays in place when the colour changes.
 */
import { Component, input } from '@angular/core';
import { DataDisplayLozengeValue } from '@library/data/display/data-display-value';
import { isDataDisplayLozengeValue } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-lozenge',
  template: '<span class="kn-lozenge" [class]="data().colour">{{ data().label }}</span>',
  styles: ':host { display: block }',
})
export class DataDisplayLozenge {
  static readonly isDataAccepted = isDataDisplayLozengeValue;
  readonly data = input.required<DataDisplayLozengeValue>();
}
