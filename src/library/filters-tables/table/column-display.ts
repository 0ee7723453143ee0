import { Type } from '@angular/core';
import type { TableColumnDefinition } from '@sdk';
import type { ColumnDisplayDescriptor as DisplayDescriptor } from '@library/display/custom-cell-display-value-resolver';
import { isIdentifierExpression } from '@library/foundation/expressions/expression-tests';

export interface ColumnDisplayDescriptor extends DisplayDescriptor {
  /** Shows the value itself, given to its input `value`. */
  component?: Type<unknown>;
}

export const toColumnDisplayDescriptor = ({
  identifier: name,
  defaultCellValue,
  defaultTemplate,
  variations,
}: TableColumnDefinition): ColumnDisplayDescriptor => ({
  name,
  defaultCellValue,
  defaultTemplate,
  variations,
});

/** Such a column shows the value under its name, and the platform can sort by it. */
export const isPlainColumnDisplay = (display: ColumnDisplayDescriptor): boolean =>
  isIdentifierExpression(display.name) &&
  !display.variations?.length &&
  !display.defaultCellValue &&
  !display.component;

export const hasCustomColumnDisplay = (display: ColumnDisplayDescriptor): boolean =>
  !isPlainColumnDisplay(display) || !!display.defaultTemplate;
