import { DataType, FieldOption, SortDirections } from '@sdk';
import { LozengeColour } from '@library/foundation/value-guards';
import { SourceConfig } from '../sources/source-config';

/** Options that are worked out: each entry gives its value and its text by expressions. */
export interface ExpressionOptionSet {
  entries: Record<string, unknown>[];
  valueExpression: string;
  displayExpression: string;
}

/** How a value is to be shown. */
export interface DataDisplayInfo {
  /** Without one the value's type is detected. */
  type?: DataType;
  /** A date pattern; "bytes" for numbers, "leaf" for hierarchies, "map" for places. */
  format?: string;
  options?: readonly FieldOption[] | ExpressionOptionSet;
  /** Text for each row of a repeat. */
  template?: string;
  /** Between several texts, and between the parts of a place. */
  separator?: string;
  sort?: SortDirections;
  decimals?: number;
  /** Shows the value as a lozenge. */
  colour?: LozengeColour;
  sourceConfig?: SourceConfig;
  /** Whether the display text is among the visible items of a data seed. */
  showDisplayVisibleField?: boolean;
  /** Shows choices and booleans with their options. */
  mapToDataDisplayOptions?: boolean;
  /** Shows a link without what kind of content it leads to. */
  hideType?: boolean;
  /** Shows a past instant as the time since. */
  asDistanceFromNow?: boolean;
}
