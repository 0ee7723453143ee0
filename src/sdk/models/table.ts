import { FieldType } from '../definitions/field-enums';
import {
  CellTemplateType,
  TableDetailModuleType,
  TableDetailTemplate,
  TableSourceType,
} from '../definitions/table-enums';
import { AstNode } from '../query/ast-node';
import { QueryOperators } from '../query/query-enums';
import { HierarchyConfig } from './field';

/** A published table of form data, users or companies. */
export interface Table {
  identifier: string;
  title: string;
  sourceType: TableSourceType;
  /** The bucket of a table of form data. */
  source?: string;
  columns: TableColumnDefinition[];
  visibleFilters?: VisibleFilterDescriptor[];
  /** May hold expressions. */
  filter?: AstNode;
  /** A property, after "-" when descending. */
  defaultSort?: string;
  showCount?: boolean;
  help?: string;
  hideExport?: boolean;
  /** Role names; without any, everybody may export. */
  exportVisibleTo?: string[];
  detail?: TableDetail;
}

export interface TableColumnDefinition {
  identifier: string;
  heading?: string;
  defaultFormat?: string;
  itemTemplate?: string;
  hideOnMobile?: boolean;
  hideOnDesktop?: boolean;
  defaultCellValue?: string;
  defaultTemplate?: CellTemplate;
  variations?: { condition: string; value?: string; template?: CellTemplate }[];
}

export interface CellTemplate {
  type: CellTemplateType;
  colour?: string;
}

/** A filter that a definition offers to the user. */
export interface VisibleFilterDescriptor {
  identifier: string;
  label?: string;
  queryIdentifier?: string;
  queryOperator?: QueryOperators;
  inputType?: FieldType;
  format?: string;
  hierarchyConfig?: HierarchyConfig;
  /** Offers only users who hold one of these roles. */
  roles?: string[];
  sort?: string;
}

/** The page of one row. */
export interface TableDetail {
  /** Template text. */
  title?: string;
  detailTemplate?: TableDetailTemplate;
  emptyMessage?: string;
  fields?: TableDetailField[];
  modules?: TableDetailModule[];
}

export interface TableDetailField {
  type: 'Field' | 'Heading';
  identifier?: string;
  label?: string;
  itemTemplate?: string;
  value?: string;
}

/** Another table shown on the page, narrowed to what belongs to the row. */
export interface TableDetailModule {
  type: TableDetailModuleType;
  identifier: string;
  title?: string;
  /** May hold expressions. */
  filter?: AstNode;
  canAdd?: boolean;
  roles?: string[];
  limit?: number;
}
