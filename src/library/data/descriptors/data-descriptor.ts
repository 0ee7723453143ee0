import { FieldType, HierarchyConfig, Option, QueryOperators } from '@sdk';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { SourceConfig } from '../sources/source-config';

/** What a property is, before the rules say what may be done with it. */
export interface DataProperty {
  /** The property's path in a record. */
  identifier: string;
  type: FieldType;
  label?: string;
  /** The values that a property like a choice can take. */
  options?: Option[];
  /** Where a property like a lookup takes its value from. */
  sourceConfig?: SourceConfig;
  hierarchyConfig?: HierarchyConfig;
  /** Worked out from a template and not stored, so that no query can ask for it. */
  isExpression?: boolean;

  /** May be a column or a description. */
  asDisplay?: boolean;
  asSort?: boolean;
  /** May be in the fixed filter of a configuration. */
  asStaticFilter?: boolean;
  /** May be offered to the user as a filter. */
  asInputFilter?: boolean;
  asSearch?: boolean;
}

export interface DataPropertyDescriptor extends DataProperty {
  /** The label with the identifier. */
  display: string;
  icon?: string;
  asDisplay: boolean;
  asSort: boolean;
  asStaticFilter: boolean;
  asInputFilter: boolean;
  /** What a filter on the property may ask. */
  operators?: readonly QueryOperators[];
}

/** A property that was left out, and why. */
export interface SkippedProperty {
  identifier: string;
  name: string;
}

/** What the way to a descriptor brings: a property, or the reason why there is none. */
export type Finding = DataProperty | SkippedProperty;

export const isSkipped = (finding: Finding): finding is SkippedProperty => 'name' in finding;
export const isProperty = (finding: Finding): finding is DataProperty => !isSkipped(finding);

/** What the records of a bucket or collection, the users or the companies offer to displays and filters. */
export interface DataDescriptor {
  type: DataDescriptorType;
  /** The record's own data first, then its fields or claims, each part sorted by identifier. */
  propertyDescriptors: DataPropertyDescriptor[];
  propertyDescriptorsMap: Map<string, DataPropertyDescriptor>;
  /** The records can be searched for any text. */
  isSearchable: boolean;
  skippedProperties: SkippedProperty[];
}
