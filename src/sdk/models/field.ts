import { CompoundType } from '../definitions/content-enums';
import {
  FieldTemplate,
  FieldType,
  FieldWidth,
  HierarchyUnitSelectionMode,
  LayoutDirection,
  ValidatorType,
} from '../definitions/field-enums';
import { FieldOption } from '../values/option';

/** A field of a definition, as the platform sends it; nothing but its type is certain to be there. */
export interface Field {
  type: FieldType;
  identifier?: string;
  fields?: Field[];

  label?: string;
  shortLabel?: string;
  help?: string;
  placeholder?: string;
  icon?: string;
  template?: FieldTemplate;
  templateConfig?: FieldTemplateConfig;
  width?: FieldWidth;
  minWidth?: number;
  minHeight?: number;
  breakAfter?: boolean;
  columnCount?: number;
  layoutDirection?: LayoutDirection;
  tags?: string[];

  isRequired?: boolean;
  isReadOnly?: boolean;
  isSearchable?: boolean;
  validators?: FieldValidator[];
  variations?: FieldVariation[];

  /** Expressions. */
  showIf?: string;
  autofill?: string;
  bindTo?: string;

  /** Role names, separated by commas. */
  visibleTo?: string;
  /** On sections: role names, separated by commas. */
  role?: string;
  /** On sections. */
  transitions?: FieldTransition[];
  /** On action groups: the action that asks for them. */
  showOn?: string;

  /** The parts of a field that is made of several, such as an address. */
  visibleFields?: string[];
  requiredFields?: string[];
  readOnlyFields?: string[];
  autoDetect?: boolean;

  options?: FieldOption[];
  /** A record, or a short text such as "users, username". */
  dataSourceConfig?: unknown;
  /** The older name of `dataSourceConfig`. */
  dataSource?: unknown;
  hierarchyConfig?: HierarchyConfig;
  dataCapture?: { barcode?: boolean };

  maxLength?: number;
  precision?: number;
  step?: number | string;
  currency?: string;
  format?: string;

  /** On repeats. */
  sort?: string;
  addButtonLabel?: string;
  /** What each item is called, before its number. */
  itemLabel?: string;
  avoidDuplicates?: boolean;

  /** On displays of other records. */
  definitionIdentifier?: string;
  /** On links: what kind of content they lead to. */
  compoundType?: CompoundType;
  /** On tables of linked items: the fields to show, in their order. */
  columns?: { identifier: string }[];
  itemTemplate?: string;

  /** Fields of a published page carry their value. */
  value?: unknown;
}

export interface FieldTemplateConfig {
  alwaysExpanded?: boolean;
  expandWhenInactive?: boolean;
  hideWhenInactive?: boolean;
  activeBackgroundUntinted?: boolean;
  /** Milliseconds after which a carousel turns by itself. */
  scrollTime?: number;
  /** Identifiers of nested fields that a table leaves out. */
  hideFromColumnsOnMobile?: string[];
  hideFromColumnsOnDesktop?: string[];
}

export interface FieldValidator {
  type: ValidatorType;
  value?: string | number;
  message?: string;
}

/** Replaces the presentation of a field while its condition holds. */
export interface FieldVariation {
  name?: string;
  condition: string;
  label?: string;
  placeholder?: string;
  help?: string;
  options?: FieldOption[];
  validators?: FieldValidator[];
}

/** A move from one workflow state to another. */
export interface FieldTransition {
  source: string;
  target: string;
  action: string;
  actionLabel?: string;
  result?: string;
  /** Role names, separated by commas. */
  role?: string;
  tags?: string[];
  showIf?: string;
  /** False lets required fields stay empty. */
  validate?: boolean;
  hasPersistentVisibility?: boolean;
  keepOpen?: boolean;
}

export interface HierarchyConfig {
  /** The unit below which units are offered. */
  ceiling?: string;
  selectionMode?: HierarchyUnitSelectionMode;
}
