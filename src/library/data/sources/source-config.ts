import { AstNode, DataSourceInputType, DataSourceType, FieldType, VisibleFilterDescriptor } from '@sdk';

/** Which value of a fetched item becomes which key of its data seed. */
export interface SourceConfigMapping {
  to: string;
  /** An expression over the item, or a text with templates in double braces. */
  from: string;
  /** The display text is put together from a template. */
  isExpression?: boolean;
  type?: FieldType;
  label?: string;
  isReportable?: boolean;
  /** Shown along with the seed's display text. */
  isVisible?: boolean;
  hideEmpty?: boolean;
  itemTemplate?: string;
}

/** The mappings of a source in their order, and ways to find them. */
export interface SourceConfigMappings {
  mappings: SourceConfigMapping[];
  mappingsFrom: Partial<Record<string, SourceConfigMapping>>;
  mappingsTo: Partial<Record<string, SourceConfigMapping>>;
  /** In the order in which they are shown. */
  mappingsVisibles: SourceConfigMapping[];
}

/** One URL parameter of an external source. */
export interface SourceConfigInput {
  parameter: string;
  type: DataSourceInputType;
  /** An expression. */
  value: string;
  isRequired: boolean;
}

interface QueriedSourceConfig extends SourceConfigMappings {
  /** A property, after "-" when descending. */
  sort?: string;
  /** May hold expressions. */
  filter?: AstNode;
  visibleFilters?: VisibleFilterDescriptor[];
}

export interface UsersSourceConfig extends QueriedSourceConfig {
  type: DataSourceType.Users;
  /** The property that an exact search compares. */
  findBy?: string;
}

export interface CompanySourceConfig extends QueriedSourceConfig {
  type: DataSourceType.Company;
  findBy?: never;
}

export interface RecordsSourceConfig extends QueriedSourceConfig {
  type: DataSourceType.Bucket | DataSourceType.Collection;
  id: string;
  findBy?: string;
}

export interface UserClaimsSourceConfig extends SourceConfigMappings {
  type: DataSourceType.UserClaims;
  id: string;
}

export interface ExternalSourceConfig extends SourceConfigMappings {
  type: DataSourceType.External;
  id: string;
  inputs: SourceConfigInput[];
}

/** A source that the application registers. */
export interface NamedSourceConfig {
  type: DataSourceType.Named;
  id: string;
}

/** Where a field, column or filter takes its values from, ready for use. */
export type SourceConfig =
  | UsersSourceConfig
  | CompanySourceConfig
  | RecordsSourceConfig
  | UserClaimsSourceConfig
  | ExternalSourceConfig
  | NamedSourceConfig;
