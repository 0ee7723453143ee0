/*
 * Shows a text, number or boolean as the text that `plainText` makes of it.
 */
import { Component, computed, input } from '@angular/core';
import { plainText } from '@library/foundation/number-text';
import { isDataDisplayPrimitive } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-primitive',
  template: '{{ text() }}',
  styleUrl: './data-display-value.css',
})
export class DataDisplayPrimitive {
  static readonly isDataAccepted = isDataDisplayPrimitive;
  readonly data = input.required<string | number | boolean>();
  /**
   * Computed, so the conversion runs again only when the value changes.
   */
  protected readonly text = computed(() => plainText(this.data()));
}
