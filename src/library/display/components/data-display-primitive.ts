import { Component, input } from '@angular/core';
import { isDataDisplayPrimitive } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-primitive',
  template: '{{ data() }}',
  styleUrl: './data-display-value.css',
})
export class DataDisplayPrimitive {
  static readonly isDataAccepted = isDataDisplayPrimitive;
  readonly data = input.required<string | number | boolean>();
}
