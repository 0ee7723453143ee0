/*
 * Lists the visible items of a data seed as terms and values. The inputs go to the display service
 * as a value of type DataSeed, and the items of the result go to the list.
 */
import { Component, computed, inject, input } from '@angular/core';
import { DataSeed, DataType } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { SourceConfig } from '@library/data/sources/source-config';
import { isDataDisplayDataSeedValue } from '../values/value-guards';
import { DataDisplayList } from './data-display-list';

/** What a data seed shows along with its display text. */
@Component({
  selector: 'kn-data-seed-mappings-display',
  imports: [DataDisplayList],
  template: '<kn-data-display-list [items]="items()" />',
  styles: ':host { display: block; }',
})
export class DataSeedMappingsDisplay {
  readonly dataSeed = input<DataSeed | null>();
  readonly sourceConfig = input<SourceConfig>();
  readonly showDisplayVisibleField = input<boolean | null>();

  private readonly display = inject(DataDisplayService);

  protected readonly items = computed(() => {
    const value = this.display.displayAsDataDisplayValue(this.dataSeed(), {
      type: DataType.DataSeed,
      sourceConfig: this.sourceConfig(),
      showDisplayVisibleField: this.showDisplayVisibleField() ?? undefined,
    });
    // Without a source config the service gives text or undefined, so the guard fails and the list
    // is empty.
    const visibleItems = isDataDisplayDataSeedValue(value) ? value.visibleItems : [];
    // Each item is copied before the term template is added, which leaves the service's result as
    // it was.
    return visibleItems.map(({ item }) => ({ ...item, termTemplate: 'tertiary' }));
  });
}
