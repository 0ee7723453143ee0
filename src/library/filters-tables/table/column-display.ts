/*
 * Turns a column's definition into the descriptor that decides how its cells are drawn, and tells
 * whether a column needs more than its bare value.
 */
import type { TableColumnDefinition } from '@sdk';
import type { ColumnDisplayDescriptor } from '@library/display/custom-cell-display-value-resolver';
import { isIdentifierExpression } from '@library/foundation/expressions/expression-tests';

/**
 * Leaves `component` unset, so the test for one matters only for descriptors not made here.
 */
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

/**
 * A simple name with only a default template is plain, yet custom here.
 */
export const hasCustomColumnDisplay = (display: ColumnDisplayDescriptor): boolean =>
  !isPlainColumnDisplay(display) || !!display.defaultTemplate;
