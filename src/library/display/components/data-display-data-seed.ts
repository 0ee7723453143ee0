/*
 * Shows the display text of a seed and below it a list of its visible items. If the display text
 * is null or undefined, a translated note says that nothing is selected; the list is rendered in
 * either case.
 */
import { Component, computed, forwardRef, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataDisplayDataSeedValue } from '@library/data/display/data-display-value';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DataDisplayList } from '../list/data-display-list';
import { isDataDisplayDataSeedValue } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-data-seed',
  // The list leads over the registry back to here.
  imports: [forwardRef(() => DataDisplayList), TranslatePipe],
  template: `
    <span>{{ data().display ?? (keys.LabelNothingSelected | translate) }}</span>
    <kn-data-display-list [items]="items()" />
  `,
  styleUrl: './data-display-value.css',
  styles: 'kn-data-display-list { margin-top: 0.25rem; }',
})
export class DataDisplayDataSeed {
  static readonly isDataAccepted = isDataDisplayDataSeedValue;
  readonly data = input.required<DataDisplayDataSeedValue>();

  protected readonly keys = CommonTK;
  /**
   * The list wants the bare display values, so each is taken out of its entry, in the same order.
   */
  protected readonly items = computed(() => this.data().visibleItems.map(({ item }) => item));
}
