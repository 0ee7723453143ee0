import { Component, computed, inject, input } from '@angular/core';
import { isDataSeed, isNotNull } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayValue } from '@library/data/display/data-display-value';
import { SourceConfig, SourceConfigMapping } from '@library/data/sources/source-config';
import { DataDisplay } from '@library/display/components/data-display';
import { FieldDescriptionServiceProvider } from '@library/display/field-description-service';
import { HostedField } from '@library/form-engine/behaviours/hosted-field';
import { ItemColumn } from './item-column';
import { ShownItem } from './shown-item';

/** One value of one item. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- a table takes no other elements
  selector: 'td[kn-item-cell]',
  imports: [DataDisplay],
  template: `
    @for (value of values(); track $index) {
      <kn-data-display [data]="value" />
    }
  `,
})
export class ItemCell {
  readonly item = input.required<ShownItem>();
  readonly column = input.required<ItemColumn>();
  readonly sourceConfig = input<SourceConfig>();

  private readonly display = inject(DataDisplayService);
  private readonly descriptions = inject(FieldDescriptionServiceProvider);

  protected readonly values = computed((): DataDisplayValue[] => {
    const { field, mapping } = this.column();
    const value = mapping ? this.getSeedValue(mapping) : this.getAnswer(this.item().getField(field));
    return [value].flat(1).filter(isNotNull);
  });

  private getSeedValue({ to }: SourceConfigMapping) {
    const [source, { record }] = [this.sourceConfig(), this.item()];
    if (!source || !isDataSeed(record)) return undefined;
    const items = this.display.getDataSeedVisibleItems(record, source, true);
    return items.find(({ mapping }) => mapping.to === to)?.item.data;
  }

  /** Changes when rules of the form write into the item, or hide the field. */
  private getAnswer(host: HostedField | undefined) {
    host?.control?.revision();
    if (!host || host.hidden) return undefined;
    return this.descriptions.transform(host.content, host.component.field!, host.scope)?.[0]?.data;
  }
}
