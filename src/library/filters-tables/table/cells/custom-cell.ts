/*
 * Works out which component draws a cell and with which inputs, then lets the outlet create it.
 * The resolver turns the column, its descriptor and the record into a value and perhaps a
 * template. A component named by the descriptor comes first, then the template's type, and plain
 * text is what remains.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, Type, computed, inject, input } from '@angular/core';
import { CellTemplateType } from '@sdk';
import { DataDisplayIcon } from '@library/display/components/data-display-icon';
import { DataDisplayImage } from '@library/display/components/data-display-image';
import { DataDisplayLozenge } from '@library/display/components/data-display-lozenge';
import { DataDisplayPrimitive } from '@library/display/components/data-display-primitive';
import {
  ColumnDisplayDescriptor,
  CustomCellDisplayValueResolver,
} from '@library/display/custom-cell-display-value-resolver';
import { isLozengeColour } from '@library/foundation/value-guards';
import type { TableColumn } from '../table-config';

interface Shown {
  component: Type<unknown>;
  /**
   * The keys must be names of inputs that the component declares, as the outlet sets them by name.
   */
  inputs: Record<string, unknown>;
}

/**
 * Serves where no template applies, and for a lozenge whose colour is not usable.
 */
const asText = (data: string): Shown => ({ component: DataDisplayPrimitive, inputs: { data } });

/** What shows the text of a cell, by the type that the column's definition gives it. */
const templates: Record<CellTemplateType, (text: string, colour?: string) => Shown> = {
  // The colour comes with the definition and may be absent or unknown; the label is then shown as
  // plain text, so it is not lost.
  [CellTemplateType.Lozenge]: (label, colour) =>
    isLozengeColour(colour)
      ? { component: DataDisplayLozenge, inputs: { data: { label, colour } } }
      : asText(label),
  [CellTemplateType.Image]: (imageUrl) => ({ component: DataDisplayImage, inputs: { data: { imageUrl } } }),
  [CellTemplateType.Icon]: (icon) => ({ component: DataDisplayIcon, inputs: { data: { icon } } }),
};

/** Shows one column of a record as its published definition says. */
@Component({
  selector: 'kn-custom-cell',
  imports: [NgComponentOutlet],
  template: `
    @if (shown(); as shown) {
      <ng-container *ngComponentOutlet="shown.component; inputs: shown.inputs" />
    }
  `,
  styles: ':host { display: block; min-width: 0; }',
})
export class CustomCell<Item = unknown> {
  readonly item = input.required<Item>();
  readonly column = input.required<TableColumn<Item>>();
  readonly index = input.required<number>();
  readonly descriptor = input.required<ColumnDisplayDescriptor>();

  private readonly resolver = inject(CustomCellDisplayValueResolver);

  /**
   * Reads the four inputs as signals, so a new record or descriptor changes the cell without
   * further calls.
   */
  protected readonly shown = computed((): Shown | undefined => {
    const { component } = this.descriptor();
    const { value, template } = this.resolver.getDisplayValue({
      columnConfig: this.column(),
      columnDisplayDescriptor: this.descriptor(),
      item: this.item(),
      index: this.index(),
    });
    // Must come before the test for blank text: a component of its own gets the value as it is,
    // even when empty, and decides what to show.
    if (component) return { component, inputs: { value } };
    // Blank text draws nothing, not even an empty lozenge or image.
    if (!value?.trim()) return undefined;
    // A type without an entry in `templates` falls back to plain text, as a missing template does.
    return ((template && templates[template.type]) ?? asText)(value, template?.colour);
  });
}
