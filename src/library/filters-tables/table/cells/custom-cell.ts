import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { CellTemplateType } from '@sdk';
import type { DataDisplayValue } from '@library/data/display/data-display-value';
import { DataDisplay } from '@library/display/components/data-display';
import { CustomCellDisplayValueResolver } from '@library/display/custom-cell-display-value-resolver';
import { isLozengeColour } from '@library/foundation/value-guards';
import type { ColumnDisplayDescriptor } from '../column-display';
import type { TableColumn } from '../table-config';

/** Shows one column of a record as its published definition says. */
@Component({
  selector: 'kn-custom-cell',
  imports: [DataDisplay, NgComponentOutlet],
  template: `
    @if (descriptor().component; as component) {
      <ng-container *ngComponentOutlet="component; inputs: { value: resolved().value }" />
    } @else {
      <kn-data-display [data]="display()" />
    }
  `,
})
export class CustomCell<Item = unknown> {
  readonly item = input.required<Item>();
  readonly column = input.required<TableColumn<Item>>();
  readonly index = input.required<number>();
  readonly descriptor = input.required<ColumnDisplayDescriptor>();

  private readonly resolver = inject(CustomCellDisplayValueResolver);
  protected readonly resolved = computed(() =>
    this.resolver.getDisplayValue({
      columnConfig: this.column(),
      columnDisplayDescriptor: this.descriptor(),
      item: this.item(),
      index: this.index(),
    }),
  );

  protected readonly display = computed((): DataDisplayValue | undefined => {
    const { value, template } = this.resolved();
    if (value === undefined) return undefined;
    switch (template?.type) {
      case CellTemplateType.Lozenge:
        return isLozengeColour(template.colour) ? { label: value, colour: template.colour } : value;
      case CellTemplateType.Image:
        return { imageUrl: value };
      case CellTemplateType.Icon:
        return { icon: value };
      default:
        return value;
    }
  });
}
